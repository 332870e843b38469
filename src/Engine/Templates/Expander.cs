/*
 * Turns the element tree of a template into a tree of Parts. Expand prepares the root, then
 * ExpandElement decides for an element whether it uses another template, which ExpandUse unfolds,
 * or stands for a component or plain node; AddChildren sorts what lies inside and leads back to
 * Expand. A FileUse carries the state of one use: its arguments, slot content, changes and the
 * path to the present element. Faults are added to the problems and the work goes on where it can;
 * only an exceeded limit ends the whole expansion.
 */
using System.Text.RegularExpressions;

namespace Engine;

/// <summary>Puts templates, their parameters and the theme's styles into place, until only elements of components are left.</summary>
internal sealed partial class Expander(Templates templates, Theme theme, Problems problems)
{
    /// <summary>
    /// Elements and characters add up over the life of the expander and are not reset between
    /// calls.
    /// </summary>
    private readonly ExpansionLimit limit = new();

    /// <summary>
    /// The root is both the template and its own user here: parameters take their values from the
    /// theme's style for the template or from their defaults, and one that has neither is reported
    /// at the root.
    /// </summary>
    public Part? Expand(string template, ContentElement root)
    {
        var use = new FileUse(template, null);
        var attributes = Styled(ContentFiles.LastPart(template), NewAttributes());
        TakeArguments(root, root, attributes, use);
        try
        {
            return Expand(root, use, attributes, []);
        }
        catch (ContentException exceeded)
        {
            problems.Add(exceeded.Problems[0].Place, exceeded.Problems[0].Text);
            return null;
        }
    }

    /// <param name="given">What the place of use says, which goes before what the element says itself.</param>
    private Part? Expand(ContentElement element, FileUse file, OrderedDictionary<string, Written>? given, List<Part> more)
    {
        limit.Enter(element.Place);
        var part = ExpandElement(element, file, given, more);
        limit.Leave();
        return part;
    }

    /// <summary>
    /// Later layers win: what the element says, then the changes made by Part elements, then what
    /// the place of use gives. With width 1, 2 and 3 in that order, the result is 3.
    /// </summary>
    private Part? ExpandElement(ContentElement element, FileUse file, OrderedDictionary<string, Written>? given, List<Part> more)
    {
        var attributes = FillIn(element, file, out var isWanted);
        if (!isWanted)
            return null;
        foreach (var change in file.ChangesHere())
        {
            // ExpandUse checks this count after the template is unfolded. An element left out by
            // its "if" has returned above and is not counted.
            change.Found++;
            Overlay(attributes, change.Attributes);
            limit.Count(change.Children);
            more = [.. more, .. change.Children];
        }
        if (given != null)
            Overlay(attributes, given);
        // A template goes before a component class of the same name. If the template's root has
        // the very name used here, handing a missing style on would only look it up under the same
        // name again, so it is reported at once.
        if (templates.FindFor(element.Name, file) is { } template)
            return ExpandUse(element, template, Styled(element.Name, attributes, handsOn: template.Read(problems)?.Name != element.Name), file, more);
        // "Node" is a plain node and keeps a null component; another name must be a class open to
        // templates.
        Type? component = null;
        if (!element.Name.Equals("Node", StringComparison.OrdinalIgnoreCase) && (component = templates.Elements.Find(element.Name, out var fault)) == null)
        {
            problems.Add(element.Place, fault != "" ? fault : $"there is no element '{element.Name}'.{Nearest.Hint(element.Name, templates.ElementNames)}");
            return null;
        }
        var part = new Part(element.Name, component, element.Place)
        {
            Attributes = templates.IsOwn(element.Name, file) ? attributes : Styled(element.Name, attributes),
            Text = FillIn(element.Text, file),
        };
        AddChildren(part, element, file);
        part.Children.AddRange(more);
        return part;
    }

    /// <summary>
    /// Unfolds a template in place of the element. The content between the tags is expanded first,
    /// with the user's file, then the template's root with a FileUse of its own.
    /// </summary>
    private Part? ExpandUse(ContentElement element, ContentFile template, OrderedDictionary<string, Written> attributes, FileUse file, List<Part> more)
    {
        // Looks for the template among the uses around this one, so A in B in A is refused. A Box
        // between the tags of another Box is fine, as that content is expanded before the outer
        // Box has a FileUse.
        for (var use = file; use != null; use = use.Within)
        {
            if (use.Template != template.Name)
                continue;
            problems.Add(element.Place, $"the template '{template.Name}' contains itself.");
            return null;
        }
        if (template.Read(problems) is not { } root)
            return null;
        RefuseWords(element);
        // What stands between the tags belongs to the file in which it is written.
        var inside = new Part(element.Name, null, element.Place) { Attributes = [] };
        // Filled by AddChildren before the root is expanded, since the changes are applied during
        // that expansion.
        var changes = new List<PartChange>();
        AddChildren(inside, element, file, changes);
        // Here is copied because it grows and shrinks while the elements are walked.
        var inner = new FileUse(template.Name, file) { Changes = changes, Content = [.. inside.Children, .. more], Path = [.. file.Here] };
        TakeArguments(root, element, attributes, inner);
        // Attributes that no parameter took go to the root: with a parameter "text", text="Go"
        // width="9" makes an argument of the first and overlays the root's width with the second.
        var part = Expand(root, inner, attributes, []);
        if (part == null)
            return null;
        part.Name = element.Name;
        part.Place = element.Place;
        part.Data.AddRange(inside.Data);
        part.Parameters.AddRange(inner.Arguments.Keys);
        // Without a Slot the content follows the root's own children.
        if (!inner.HasSlot)
            part.Children.AddRange(inner.Content);
        foreach (var change in changes.Where(change => change.Found != 1))
            problems.Add(change.Path.Place, change.Found == 0
                ? $"'{template.Name}' has no part '{change.Path.Text}'.{Nearest.Hint(change.Path.Text, NamesBelow(part))}"
                : $"'{template.Name}' has {change.Found} parts '{change.Path.Text}': write more of the path.");
        return part;
    }

    private void TakeArguments(ContentElement root, ContentElement element, OrderedDictionary<string, Written> attributes, FileUse inner)
    {
        foreach (var parameter in root.Children.Where(child => child.Name == "Param"))
            TakeArgument(parameter, element, attributes, inner);
    }

    /// <summary>
    /// Removing the attribute keeps it from reaching the root as well. The attributes are styled
    /// already, so a theme can supply arguments too. A missing value becomes empty text, so that
    /// its uses in the template are not reported once more.
    /// </summary>
    private void TakeArgument(ContentElement parameter, ContentElement element, OrderedDictionary<string, Written> attributes, FileUse inner)
    {
        if (parameter.Attribute("name") is not { } name)
            problems.Add(parameter.Place, "a parameter needs a name.");
        else if (attributes.Remove(name.Text, out var given))
            inner.Arguments[name.Text] = given;
        else if (parameter.Attribute("value") is { } usual)
            inner.Arguments[name.Text] = usual;
        else
        {
            inner.Arguments[name.Text] = new("", element.Place);
            problems.Add(element.Place, $"{element.Name} needs '{name.Text}'.");
        }
    }

    private void AddChildren(Part part, ContentElement element, FileUse file, List<PartChange>? changes = null)
    {
        foreach (var child in element.Children)
        {
            limit.Count(child.Name, child.Place);
            if (child.IsData || child.Name == "Clip")
            {
                if (ExpandData(child, file) is { } data)
                    part.Data.Add(data);
            }
            else if (child.Name == "Slot")
            {
                // Two Slots put in the same Part objects twice, not copies. They are counted each
                // time, as the unfolded tree grows each time.
                file.HasSlot = true;
                limit.Count(file.Content);
                part.Children.AddRange(file.Content);
            }
            else if (child.Name == "Part")
                AddChange(child, file, changes);
            else if (child.Name != "Param")
            {
                // The path takes the name as written, before parameters are put in. It must be
                // taken off again below, or the siblings would get wrong paths.
                file.Here.Add(child.Attribute("name")?.Text ?? child.Name);
                if (Expand(child, file, null, []) is { } made)
                    part.Children.Add(made);
                file.Here.RemoveAt(file.Here.Count - 1);
            }
        }
    }

    /// <summary>
    /// The attributes and children are filled in with the file that holds the Part, not with the
    /// template that it changes. A null list means that the element around it is no use of a
    /// template.
    /// </summary>
    private void AddChange(ContentElement element, FileUse file, List<PartChange>? changes)
    {
        var attributes = FillIn(element, file, out _);
        RefuseWords(element);
        if (changes == null)
            problems.Add(element.Place, "Part changes a part of a template: it stands directly in the element that uses that.");
        else if (!attributes.Remove("path", out var path))
            problems.Add(element.Place, "Part needs the path of the part that it changes.");
        else
        {
            var holder = new Part(element.Name, null, element.Place) { Attributes = attributes };
            limit.Enter(element.Place);
            AddChildren(holder, element, file);
            limit.Leave();
            changes.Add(new(path, attributes, holder.Children));
        }
    }

    private void RefuseWords(ContentElement element)
    {
        if (element.Text is { } words)
            problems.Add(words.Place, $"{element.Name} takes no words between its tags: write '{words.Text.Trim()}' into an attribute.");
    }

    /// <summary>
    /// Nodes inside data, those from a Slot included, are reported, but the data part is still
    /// returned.
    /// </summary>
    private Part? ExpandData(ContentElement element, FileUse file)
    {
        var attributes = FillIn(element, file, out var isWanted);
        if (!isWanted)
            return null;
        var part = new Part(element.Name, null, element.Place) { Attributes = attributes, Text = FillIn(element.Text, file) };
        limit.Enter(element.Place);
        AddChildren(part, element, file);
        limit.Leave();
        foreach (var node in part.Children)
            problems.Add(node.Place, $"'{element.Name}' is data and can't hold the node {node.Name}: elements that begin with a small letter are data.");
        return part;
    }

    /// <summary>Lays the attributes over those of their style, that over its base, and that over what holds for all elements of this kind.</summary>
    /// <param name="handsOn">A template leaves a style that it doesn't have to its root.</param>
    private OrderedDictionary<string, Written> Styled(string element, OrderedDictionary<string, Written> attributes, bool handsOn = false)
    {
        var layers = new List<OrderedDictionary<string, Written>>();
        var seen = new HashSet<string>(StringComparer.OrdinalIgnoreCase);
        var next = attributes.TryGetValue("style", out var style) ? style : (Written?)null;
        // A style that leads back to one already seen ends the chain without a message.
        while (next is { } name && seen.Add(name.Text))
        {
            if (theme.Style(element, name.Text) is not { } found)
            {
                if (!handsOn || layers.Count > 0)
                    problems.Add(name.Place, $"{element} has no style '{name.Text}' in the theme '{theme.Name}'.{Nearest.Hint(name.Text, theme.StylesOf(element))}");
                else
                    seen.Clear();
                break;
            }
            layers.Add(AttributesOf(found));
            next = found.Attribute("style");
        }
        if (theme.Style(element, "") is { } all)
            layers.Add(AttributesOf(all));
        var styled = NewAttributes();
        // The layers were gathered from the nearest to the most general, so they are laid
        // backwards. If "big" has size 20 and the base "plain", and "plain" has size 10 and color
        // red, the result is size 20 and red.
        for (var i = layers.Count - 1; i >= 0; i--)
            Overlay(styled, layers[i]);
        Overlay(styled, attributes);
        if (!handsOn || seen.Count > 0)
            styled.Remove("style");
        return styled;
    }

    private static OrderedDictionary<string, Written> AttributesOf(ContentElement style)
    {
        var attributes = NewAttributes();
        foreach (var (name, value) in style.Attributes)
        {
            // These two describe the style itself; a copied "name" would become an attribute of
            // the element.
            if (name is not ("name" or "style"))
                attributes[name] = value;
        }
        return attributes;
    }

    private static OrderedDictionary<string, Written> NewAttributes() => new(StringComparer.OrdinalIgnoreCase);

    private static void Overlay(OrderedDictionary<string, Written> under, OrderedDictionary<string, Written> over)
    {
        foreach (var (name, value) in over)
            under[name] = value;
    }

    private OrderedDictionary<string, Written> FillIn(ContentElement element, FileUse file, out bool isWanted)
    {
        var attributes = NewAttributes();
        isWanted = true;
        foreach (var (name, value) in element.Attributes)
        {
            var filled = FillIn(value, file);
            // With if="$icon" and an empty icon, FillIn gives null, which counts as not wanted, as
            // "" and "false" do.
            if (name == "if")
                isWanted = filled is { Text: not ("" or "false") };
            else if (filled is { } known)
                attributes[name] = known;
        }
        return attributes;
    }

    /// <summary>Puts arguments in the place of $parameters. An empty argument leaves its attribute away.</summary>
    private Written? FillIn(Written? value, FileUse file)
    {
        if (value is not { } written)
            return null;
        limit.Count(written.Text, written.Place);
        if (!written.Text.Contains('$'))
            return written;
        // With icon "sun", "$icon" becomes the argument itself with its own place, and
        // "icon-$icon" becomes "icon-sun". With an empty icon the first is left away, but the
        // second stays as "icon-".
        if (Parameter().Matches(written.Text) is [var only] && file.Arguments.TryGetValue(only.Groups[1].Value, out var argument))
        {
            limit.Count(argument.Text, written.Place);
            if (only.Length == written.Text.Length)
                return argument.Text == "" ? null : argument;
            // What is wrong with "icon-$icon" is to be mended where the icon is named.
            written = written with { Place = argument.Place };
        }
        return written with
        {
            Text = Parameter().Replace(written.Text, match =>
            {
                if (match.Value == "$$")
                    return "$";
                if (file.Arguments.TryGetValue(match.Groups[1].Value, out var found))
                {
                    limit.Count(found.Text, written.Place);
                    return found.Text;
                }
                problems.Add(written.Place, $"there is no parameter {match.Value}; a dollar sign before a letter is written $$."
                    + Nearest.Hint(match.Groups[1].Value, file.Arguments.Keys));
                return match.Value;
            }),
        };
    }

    /// <summary>
    /// A name goes on as far as letters, digits and underscores do: "$size2" asks for "size2",
    /// "$size-2" for "size". "$5" matches nothing and stays.
    /// </summary>
    [GeneratedRegex(@"\$([A-Za-z_]\w*)|\$\$")]
    private static partial Regex Parameter();

    /// <summary>
    /// Lists each child before what lies below it, without the part itself. It is lazy and only
    /// walked for a hint.
    /// </summary>
    private static IEnumerable<string> NamesBelow(Part part) => part.Children.SelectMany(child => NamesBelow(child).Prepend(child.NodeName));
}
