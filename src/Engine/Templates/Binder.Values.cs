/*
 * Turns what is written for a member into a Value, a function that gives the actual value once a
 * branch is made. Read chooses the reader by the goal's type and handles attributes and texts;
 * ReadData handles nested elements and comes back to Read for what they hold. References are kept
 * as indexes and looked up in the made branch, so one plan can serve several branches. A null
 * Value means that the problem has been told already.
 */
using static Engine.PartTypes;

namespace Engine;

/// <summary>Values: texts that the member's type understands, parts of the screen, templates, lists and data.</summary>
internal sealed partial class Binder
{
    /// <summary>
    /// Used in messages: a nullable int is shown as 'Int32', without its wrapper.
    /// </summary>
    private static string NameOf(Type type) => ItemOf(type) is { } item ? $"list of {item.Name}" : (Nullable.GetUnderlyingType(type) ?? type).Name;

    /// <summary>What a value is for: a member, an event, or an item of a list.</summary>
    private readonly record struct Goal(Type Type, string Name, ContentKind? Names = null)
    {
        public static Goal Of(Type owner, Member member) =>
            new(member.Type, $"{owner.Name}.{member.Name}", member.Names);
    }

    private Value? Read(Goal goal, Written text, Spot from)
    {
        var type = goal.Type;
        if (type == typeof(Template))
            return host.Templates.Find(text, theme, problems) is { } template ? _ => template : null;
        // An interface counts as a part of the screen unless it is a list, so list interfaces have
        // to pass on to ReadList.
        if (IsPart(type) || (type.IsInterface && ItemOf(type) == null))
            return FindPart(goal, text, from);
        if (type.IsSubclassOf(typeof(Delegate)))
            return FindListener(goal, text, from);
        // The items keep goal.Names, so in a list of pictures each word is checked as a picture.
        if (ItemOf(type) is { } item)
            return ReadList(goal, item, text, from);
        if (goal.Names is { } kind)
            return FindContent(kind, text);
        if (values.TryRead(type, text.Text, out var value, out var advice))
            return _ => value;
        problems.Add(text.Place, $"{goal.Name} can't be '{text.Text}': {advice}");
        return null;
    }

    private Value? FindContent(ContentKind kind, Written name)
    {
        var found = name.Text;
        // For the picture 'chest' and the art name 'dark', 'chest-dark' is taken before 'chest' if
        // it exists; the first art name with a variant wins. The comparison there only turns the
        // assignment to found into a true. A cue 'step' is also there if the cues merely hold
        // something like 'step(2)'.
        var isThere = kind switch
        {
            ContentKind.Picture when theme.ArtNames.Select(own => $"{name.Text}-{own}").FirstOrDefault(HasVariant) is { } art => (found = art) != "",
            ContentKind.Picture => host.Pictures.Has(found),
            ContentKind.Sound => host.SoundStore.Has(found),
            _ => host.SoundCues.All.ContainsKey(found) || host.SoundCues.All.Keys.Any(cue => cue.StartsWith(found + "(", StringComparison.OrdinalIgnoreCase)),
        };
        if (isThere)
            return _ => found;
        var names = kind == ContentKind.Cue ? host.SoundCues.All.Keys : kind == ContentKind.Picture ? host.Pictures.Names : [];
        problems.Add(name.Place, $"there is no {kind.ToString().ToLowerInvariant()} '{found}'.{Nearest.Hint(found, names)}");
        return null;
    }

    /// <summary>A bundle may bring a theme's version of a picture, or take it away, which changes the plan.</summary>
    private bool HasVariant(string picture)
    {
        // Noted before the question, so that a variant which is missing now counts as well when a
        // bundle brings it.
        templates.DependOn(picture);
        return host.Pictures.Has(picture);
    }

    private Value? FindPart(Goal goal, Written path, Spot from)
    {
        var spot = Find(path, from);
        if (spot == null)
            problems.Add(path.Place, $"{goal.Name}: there is no node '{path.Text}'.{Nearest.Hint(path.Text, spots.Select(known => known.Part.NodeName))}");
        else if (Reference(goal.Type, spot) is { } value)
            return value;
        else
            problems.Add(path.Place, $"{goal.Name} needs a {goal.Type.Name}, but the node '{path.Text}' {Shows(spot)}.");
        return null;
    }

    private static string Shows(Spot spot) => spot.Components.Count == 0
        ? "has no components"
        : $"has {string.Join(", ", spot.Components.Select(component => component.Type.Name))}";

    private static Value? Reference(Type type, Spot spot)
    {
        if (type == typeof(Node))
            return made => made.Nodes[spot.Index];
        // The first component that fits is taken, by base class or interface too. Its index is
        // kept because the component itself doesn't exist yet.
        return spot.Components.Find(component => type.IsAssignableFrom(component.Type)) is { } found ? made => made.Components[found.Index] : null;
    }

    /// <summary>Searches below the asking node first, then below each one above it; nodes written in the same file go first.</summary>
    private Spot? Find(Written path, Spot from)
    {
        if (path.Text == ".")
            return from;
        // Empty pieces fall out, so a path without names leads to the asking node, as '.' does.
        var names = path.Text.Split('/', StringSplitOptions.RemoveEmptyEntries);
        // The way up to the root is searched in the path's own file before other files get a turn.
        // A node of the same file therefore wins over a nearer one from elsewhere.
        for (var above = from; above != null; above = above.Parent)
        {
            if (Search(above, names, path.Place.File) is { } near)
                return near;
        }
        for (var above = from; above != null; above = above.Parent)
        {
            if (Search(above, names, null) is { } found)
                return found;
        }
        return null;
    }

    private Spot? Search(Spot top, ReadOnlySpan<string> names, string? file)
    {
        if (names.Length == 0)
            return top;
        // Names may skip levels: 'Shop/Buy' finds a Buy at any depth below a Shop. If one Shop has
        // no Buy, the search goes on with the next. The file matters for the first name alone,
        // since what lies below may come from another template.
        foreach (var spot in AllBelow(top))
        {
            if (spot.Part.NodeName.Equals(names[0], StringComparison.OrdinalIgnoreCase) && (file == null || spot.Part.Place.File == file)
                && Search(spot, names[1..], null) is { } found)
                return found;
        }
        return null;
    }

    private Value? ReadList(Goal goal, Type item, Written text, Spot from)
    {
        var items = new List<Value>();
        // A single word that can't be read drops the whole list.
        foreach (var word in ValueReader.Split(text.Text))
        {
            if (word.EndsWith('*') && IsPart(item))
            {
                // 'Slot*' takes the nodes below whose names begin with 'Slot', in tree order.
                // Those without a fitting component are passed over without a message, and the
                // result may be empty.
                var named = AllBelow(from).Where(spot => spot.Part.NodeName.StartsWith(word[..^1], StringComparison.OrdinalIgnoreCase));
                items.AddRange(named.Select(spot => Reference(item, spot)).OfType<Value>());
            }
            else if (Read(goal with { Type = item }, text with { Text = word }, from) is { } value)
                items.Add(value);
            else
                return null;
        }
        return ListOf(goal.Type, item, items);
    }

    /// <summary>
    /// MakeList runs anew for each branch, because the items may be parts of that branch.
    /// </summary>
    private static Value ListOf(Type type, Type item, List<Value> items) => made => MakeList(type, item, [.. items.Select(value => value(made))]);

    private Value? ReadData(Goal goal, Part[] data, Spot from)
    {
        if (ItemOf(goal.Type) is { } item)
        {
            // ToList reads the items to the end before the test for null, so the problems of all
            // of them are told and not just the first.
            var items = data.Select(each => ReadData(goal with { Type = item }, each, from)).ToList();
            return items.Contains(null) ? null : ListOf(goal.Type, item, items!);
        }
        // The callers pass a group of elements with one name, so there is at least one.
        if (data.Length == 1)
            return ReadData(goal, data[0], from);
        problems.Add(data[1].Place, $"{goal.Name} holds one {goal.Type.Name} only.");
        return null;
    }

    private Value? ReadData(Goal goal, Part data, Spot from)
    {
        // Text between the tags is read as an attribute's value would be, and attributes beside it
        // are not looked at.
        if (data.Text is { } text && !string.IsNullOrWhiteSpace(text.Text))
            return Read(goal, Flowing(text), from);
        var type = goal.Type;
        // The object is created below without arguments, so a type that lacks such a constructor
        // is refused, and so is a TreeObject.
        if (type.GetConstructor([]) == null || type.IsSubclassOf(typeof(TreeObject)))
        {
            problems.Add(data.Place, $"{goal.Name} is a {type.Name}: write it as an attribute or between the tags.");
            return null;
        }
        var members = Members.Of(type);
        var fields = new List<(Member, Value)>();
        // Adds a field only if its value could be read; otherwise the problem is told and the
        // other fields are still checked.
        void Take(string name, FilePlace place, Func<Member, Value?> read)
        {
            if (members.Find(name) is not { } found)
                problems.Add(place, $"{type.Name} has no '{name}'.{Nearest.Hint(name, members.All.Select(known => known.PlainName))}");
            else if (read(found) is { } value)
                fields.Add((found, value));
        }
        foreach (var (name, value) in data.Attributes)
            Take(name, value.Place, found => Read(Goal.Of(type, found), value, from));
        // Elements of one name are read together, since a member that is a list takes them as its
        // items.
        foreach (var group in data.Data.GroupBy(inner => inner.Name, StringComparer.OrdinalIgnoreCase))
            Take(group.Key, group.First().Place, found => ReadData(Goal.Of(type, found), [.. group], from));
        // Creates a new object for each branch and sets attributes before nested elements.
        return made =>
        {
            var result = Activator.CreateInstance(type)!;
            foreach (var (field, value) in fields)
                field.Set(result, value(made));
            return result;
        };
    }
}
