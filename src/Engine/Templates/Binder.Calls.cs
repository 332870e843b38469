/*
 * Resolves the text of an event attribute or of a clip's call while the plan is being made.
 * FindCall splits the text with CallForm, gathers the nodes to ask through Above or Find, and
 * takes the first operation that FindOperation accepts. FindListener wraps that in a function that
 * creates the delegate once a branch's components exist. A null result means that the problem has
 * been added already, so callers add none of their own.
 */
using System.Reflection;
using System.Text.RegularExpressions;

namespace Engine;

/// <summary>
/// Calls, which are checked here so that no click fails later: "Close", "Show(2)" or "Panels/Shop.Open" is an operation of
/// the nearest component on the node itself or above, or of one on the named node.
/// </summary>
internal sealed partial class Binder
{
    private sealed record Call(Spot Spot, ComponentPlan Component, MethodInfo Operation, object? Argument);

    private Value? FindListener(Goal goal, Written text, Spot from)
    {
        if (NamedCall.RunnerFor(goal.Type) is not { } runner)
        {
            problems.Add(text.Place, $"{goal.Name} can't be written in a template: it hands over more than one value.");
            return null;
        }
        // A generic runner carries the type of the handed-over value, so an event that passes an
        // int gives int here; a plain runner hands over nothing and leaves it null.
        var given = runner.IsGenericMethod ? runner.GetGenericArguments()[0] : null;
        return FindCall(goal.Name, text, from, given) is { } call
            ? made => runner.CreateDelegate(goal.Type, new NamedCall(made.Components[call.Component.Index], call.Operation, call.Argument))
            : null;
    }

    /// <param name="given">What the caller hands over, if the text has no argument.</param>
    private Call? FindCall(string caller, Written text, Spot from, Type? given)
    {
        var form = CallForm().Match(text.Text);
        if (!form.Success)
        {
            problems.Add(text.Place, $"{caller} can't call '{text.Text}': write the name of an operation, like 'Close', 'Show(2)' or 'Node.Close'.");
            return null;
        }
        var asked = Above(from);
        var node = form.Groups["node"];
        if (node.Success)
        {
            if (Find(text with { Text = node.Value }, from) is not { } spot)
            {
                problems.Add(text.Place, $"{caller}: there is no node '{node.Value}'.{Nearest.Hint(node.Value, spots.Select(known => known.Part.NodeName))}");
                return null;
            }
            asked = [spot];
        }
        var name = form.Groups["name"].Value;
        var argument = form.Groups["argument"] is { Success: true } written ? written.Value : null;
        // Without a node in the text, the asking node comes first and the root last, so a near
        // operation hides those of the same name farther up.
        foreach (var spot in asked)
        {
            foreach (var component in spot.Components)
            {
                if (FindOperation(component.Type, name, argument, given, out var value) is { } operation)
                    return new(spot, component, operation, value);
            }
        }
        var known = asked.SelectMany(spot => spot.Components).SelectMany(component => Operations.Names(component.Type));
        var place = node.Success ? "there" : "on this node or above";
        var parameter = argument == null ? "" : $" for '{argument}'";
        problems.Add(text.Place, $"{caller}: no component {place} has the operation '{name}'{parameter}.{Nearest.Hint(name, known)}");
        return null;
    }

    /// <summary>
    /// The node takes no parentheses, so the dot in 'Show(1.5)' stays in the argument. It is
    /// greedy: 'A.B.Open' is the node 'A.B' and the operation 'Open'.
    /// </summary>
    [GeneratedRegex(@"^\s*((?<node>[^()]+)\.)?(?<name>\w+)\s*(\((?<argument>.*)\))?\s*$", RegexOptions.ExplicitCapture)]
    private static partial Regex CallForm();

    private MethodInfo? FindOperation(Type component, string name, string? written, Type? given, out object? argument)
    {
        argument = null;
        // 'Show' tries the value that the caller hands over, then falls back to the operation
        // found by name alone. 'Show()' has an empty argument, not a missing one, so it drops that
        // value.
        if (string.IsNullOrEmpty(written))
            return (given != null && written == null ? Operations.Find(component, name, given) : null) ?? Operations.Find(component, name);
        // The first overload with a single parameter whose type can read the text wins.
        foreach (var operation in Operations.All(component, name))
        {
            if (operation.GetParameters() is [var parameter] && values.TryRead(parameter.ParameterType, written, out argument, out _))
                return operation;
        }
        return null;
    }

    private static IEnumerable<Spot> Above(Spot? spot)
    {
        for (; spot != null; spot = spot.Parent)
            yield return spot;
    }
}
