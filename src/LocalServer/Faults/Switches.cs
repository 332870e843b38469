/*
 * Builds a table of switches by reflection over the backend's features and serves it as JSON at
 * one address. The constructor finds the marked members, and SwitchOf turns each into a setter
 * and, for a property, a getter, whose first value is kept for Reset. Handle turns requests away
 * outside test mode, then resets, changes or lists. Change makes the whole body into actions
 * before it runs them. Resetting, changing and listing each go through backend.Run. The faults
 * stand in the same JSON object, but live in backend.Faults.
 */
using System.Reflection;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;

namespace LocalServer;

/// <summary>
/// Lets testers set a public property of a feature over the web, or call a public method of it that has one parameter.
/// Tests use the member itself.
/// </summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Method)]
public sealed class SwitchAttribute(string about) : Attribute
{
    public string About { get; } = about;
}

/// <summary>
/// The faults and the features' switches over the web, in test mode: GET lists them, POST sets those that it names and answers with them, DELETE resets all.
/// </summary>
public sealed class Switches
{
    public const string Path = "/switches";

    /// <summary>
    /// Can't collide with a switch, whose name has a dot between feature and member.
    /// </summary>
    private const string FaultsKey = "faults";

    /// <summary>
    /// Strict, so that a tester's slip is reported instead of ignored:
    /// {"target":"connect","kind":"cut"} is read, but a kind given as 2, a misspelled member or a
    /// missing target throws a JsonException.
    /// </summary>
    private static readonly JsonSerializerOptions format = new(JsonSerializerOptions.Web)
    {
        Converters = { new JsonStringEnumConverter(JsonNamingPolicy.CamelCase, allowIntegerValues: false) },
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
        RespectNullableAnnotations = true,
        RespectRequiredConstructorParameters = true,
        WriteIndented = true,
    };

    /// <param name="Get">Null for a method.</param>
    private sealed record Switch(string About, Type Type, Action<object?> Set, Func<object?>? Get)
    {
        /// <summary>
        /// Evaluated once, when the Switch is created, and not at each read; Reset relies on this.
        /// Null for a method.
        /// </summary>
        public object? Initial { get; } = Get?.Invoke();
    }

    private readonly Backend backend;
    private readonly SortedDictionary<string, Switch> all = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>
    /// Reads each marked property at once, so the features must already hold their initial values.
    /// </summary>
    internal Switches(Backend backend)
    {
        this.backend = backend;
        foreach (var feature in backend.Features)
        {
            foreach (var member in feature.GetType().GetMembers())
            {
                // A member SetPrize of a class DailyBonus becomes "dailyBonus.setPrize". Add
                // throws if two names differ at most in case.
                if (member.GetCustomAttribute<SwitchAttribute>() is { } mark)
                    all.Add($"{CamelCase(feature.GetType().Name)}.{CamelCase(member.Name)}", SwitchOf(feature, member, mark.About));
            }
        }
    }

    /// <summary>Ends all faults and puts every switch back to its initial value.</summary>
    public void Reset() => backend.Run(() =>
    {
        backend.Faults.Clear();
        // A method has no value to go back to, so what its call did is not undone here.
        foreach (var item in all.Values.Where(item => item.Get != null))
            item.Set(item.Initial);
    });

    internal void Map(WebApplication web) => web.MapMethods(Path, [HttpMethods.Get, HttpMethods.Post, HttpMethods.Delete], Handle);

    private async Task Handle(HttpContext context)
    {
        if (!backend.IsTestMode)
            throw new BadRequest("The switches need a server that was started with --tester.", StatusCodes.Status403Forbidden);
        if (HttpMethods.IsDelete(context.Request.Method))
        {
            Reset();
            context.Response.StatusCode = StatusCodes.Status204NoContent;
            return;
        }
        // A POST is answered with only the names it sent; a GET lists the faults first, then the
        // switches in order of name.
        var named = HttpMethods.IsPost(context.Request.Method) ? await Change(context.Request) : [FaultsKey, .. all.Keys];
        await context.Response.WriteAsJsonAsync(backend.Run(() => Describe(named)), format);
    }

    /// <returns>The names of what was set.</returns>
    private async Task<IEnumerable<string>> Change(HttpRequest request)
    {
        try
        {
            var asked = await JsonSerializer.DeserializeAsync<Dictionary<string, JsonElement>>(request.Body) ?? throw new JsonException("Send an object.");
            // All are read before any is set, so that a mistake changes nothing.
            var changes = asked.Select(entry => ReadChange(entry.Key, entry.Value)).ToList();
            backend.Run(() => changes.ForEach(change => change()));
            return asked.Keys;
        }
        catch (Exception e) when (e is JsonException or ArgumentException)
        {
            // Also covers unknown switch names and faults that FaultList.Check rejects, since both
            // throw an ArgumentException.
            throw new BadRequest($"The switches are not understood: {e.Message}");
        }
    }

    /// <summary>
    /// Checks and converts the value now, but leaves setting it to the returned action.
    /// </summary>
    private Action ReadChange(string name, JsonElement json)
    {
        if (name == FaultsKey)
        {
            var faults = json.Deserialize<List<Fault>>(format) ?? [];
            faults.ForEach(fault => FaultList.Check(fault ?? throw new JsonException("A fault is null.")));
            // The list replaces the present faults and doesn't add to them, so [] or null ends
            // them all.
            return () =>
            {
                backend.Faults.Clear();
                faults.ForEach(backend.Faults.Add);
            };
        }
        var item = all.GetValueOrDefault(name) ?? throw new ArgumentException($"There is no switch '{name}'. GET {Path} lists them.");
        var value = json.Deserialize(item.Type, format);
        return () => item.Set(value);
    }

    private JsonObject Describe(IEnumerable<string> names)
    {
        var list = new JsonObject();
        foreach (var name in names)
        {
            // A method is listed with the value null, as it has no getter.
            list[name] = name == FaultsKey
                ? JsonSerializer.SerializeToNode(backend.Faults.All, format)
                : new JsonObject { ["value"] = JsonSerializer.SerializeToNode(all[name].Get?.Invoke(), format), ["about"] = all[name].About };
        }
        return list;
    }

    private static Switch SwitchOf(Feature feature, MemberInfo member, string about)
    {
        var property = member as PropertyInfo;
        // A property's setter is itself a method with one parameter, so one pattern serves both
        // kinds. A marked member that doesn't fit stops the constructor.
        if ((property?.SetMethod ?? member as MethodInfo) is not { } setter || setter.GetParameters() is not [var parameter])
            throw new InvalidOperationException($"The switch {feature.GetType().Name}.{member.Name} needs a setter, or exactly one parameter.");
        // Without DoNotWrapExceptions, an ArgumentException from a setter would come as a
        // TargetInvocationException, which the catch in Change doesn't match.
        void Set(object? value) => setter.Invoke(feature, BindingFlags.DoNotWrapExceptions, null, [value], null);
        return new(about, parameter.ParameterType, Set, property == null ? null : () => property.GetValue(feature));
    }

    private static string CamelCase(string name) => JsonNamingPolicy.CamelCase.ConvertName(name);
}
