/*
 * Binds a tree of parts to the nodes and components of a plan, in passes over a shared list of
 * spots. Lay lists nodes and components, BindAttributes turns attributes, texts, clips and nested
 * data into settings, BindRest fills references that are still open, and FollowContent adds the
 * component that sizes a node by its content. A setting is a function that runs later on a made
 * component and its branch. Faults go to the problems and binding goes on. The list and the
 * counter aren't reset, so a Binder serves one call of Bind.
 */
namespace Engine;

/// <summary>Makes a plan from expanded elements: finds each attribute's member, reads its value and leads references to their parts.</summary>
internal sealed partial class Binder(Host host, Theme theme, Problems problems)
{
    private readonly Templates templates = host.Templates;
    private readonly ValueReader values = new(theme);
    /// <summary>
    /// Holds a parent before its children, and a node's descendants right behind it. A spot's index
    /// is its position here.
    /// </summary>
    private readonly List<Spot> spots = [];
    /// <summary>
    /// The next free index. It counts through the whole plan and not per node, as a made branch has
    /// one list of components.
    /// </summary>
    private int components;

    /// <summary>A node to be.</summary>
    private sealed class Spot(Part part, Spot? parent, int index)
    {
        public Part Part => part;
        public Spot? Parent => parent;
        public int Index => index;

        /// <summary>The index after its last descendant: what lies between are all nodes below it.</summary>
        public int End { get; set; }

        public PlacePlan Place { get; } = new();
        public List<ComponentPlan> Components { get; } = [];

        /// <summary>Members that the template sets, by the component's index.</summary>
        public HashSet<(int, string)> Set { get; } = [];
    }

    public Plan Bind(Part root)
    {
        Lay(root, null);
        // Has to be done for all nodes before BindRest: a clip of one node can add a component to
        // another, whose open references are then still to be filled.
        foreach (var spot in spots)
            BindAttributes(spot);
        foreach (var spot in spots)
        {
            BindRest(spot);
            FollowContent(spot);
        }
        var nodes = spots.Select(spot => new NodePlan(spot.Index, spot.Parent?.Index ?? -1, spot.Part.NodeName, spot.Part.Place, spot.Place, spot.Components));
        // The counter is read after the passes, so that components added by clips and by
        // FollowContent are included.
        return new([.. nodes], components);
    }

    /// <summary>Lists the nodes with their components, since references may lead to any of them.</summary>
    private void Lay(Part part, Spot? parent)
    {
        var spot = new Spot(part, parent, spots.Count);
        spots.Add(spot);
        if (part.Component != null)
            AddComponent(spot, part.Component, part.Place, true, part.OwnFile);
        // Removed from the attributes, or BindAttributes would look for a member of that name.
        if (part.Attributes.Remove("view", out var view) && FindClass(view.Text, view.Place) is { } type)
            AddComponent(spot, type, view.Place, true);
        foreach (var (name, value) in part.Attributes)
        {
            // The last dot splits the name, because the class may be written with its namespace:
            // 'Engine.Group.opacity' asks for 'Engine.Group'.
            if (name.LastIndexOf('.') is > 0 and var dot && ComponentOf(spot, name[..dot]) == null && FindClass(name[..dot], value.Place) is { } more)
                AddComponent(spot, more, value.Place, false);
        }
        // BindClips relies on this animator. It takes no plain attributes, so its members are
        // written with 'Animator.' in front.
        if (part.Data.Exists(IsClip) && ComponentOf(spot, nameof(Animator)) == null)
            AddComponent(spot, typeof(Animator), part.Place, false);
        foreach (var child in part.Children)
            Lay(child, spot);
        spot.End = spots.Count;
    }

    private Type? FindClass(string name, FilePlace place)
    {
        var type = templates.Elements.Find(name, out var fault);
        // A fault that Elements gives goes before the guess at a similar name.
        if (type == null)
            problems.Add(place, fault != "" ? fault : $"there is no component '{name}'.{Nearest.Hint(name, templates.Elements.Names)}");
        return type;
    }

    /// <summary>
    /// A refused component is reported and left out without using up an index, so callers look it
    /// up again with ComponentOf instead of counting on it. The own file is where BindRest seeks
    /// the nodes for its references; without one, it is the file of the place.
    /// </summary>
    private void AddComponent(Spot spot, Type type, FilePlace place, bool takesAttributes, string? ownFile = null)
    {
        if (type.GetConstructor([]) == null)
            problems.Add(place, $"{type.Name} needs a public constructor without parameters.");
        else if (type.IsSubclassOf(typeof(Visual)) && spot.Components.Find(known => known.Type.IsSubclassOf(typeof(Visual))) is { } visual)
            problems.Add(place, $"the node already shows a {visual.Type.Name}: put the {type.Name} on a child.");
        else
            spot.Components.Add(new(components++, type, place) { TakesAttributes = takesAttributes, OwnFile = ownFile ?? place.File });
    }

    /// <summary>
    /// Compares the short or the full name of the type itself, ignoring case; base types don't
    /// count.
    /// </summary>
    private static ComponentPlan? ComponentOf(Spot spot, string name) =>
        spot.Components.Find(component =>
            name.Equals(component.Type.Name, StringComparison.OrdinalIgnoreCase) || name.Equals(component.Type.FullName, StringComparison.OrdinalIgnoreCase));

    private void BindAttributes(Spot spot)
    {
        foreach (var (name, value) in spot.Part.Attributes)
        {
            // Names of the place win over a component's member of the same name, which can be set
            // with its class in front.
            if (PlacePlan.Names.Contains(name, StringComparer.OrdinalIgnoreCase))
                SetPlace(spot, name, value);
            else if (name.LastIndexOf('.') is > 0 and var dot)
                SetDotted(spot, name[..dot], name[(dot + 1)..], value);
            else if (!spot.Components.Exists(component => component.TakesAttributes && TrySet(spot, component, name, value)))
                problems.Add(value.Place, $"{spot.Part.Name} has no '{name}'.{Nearest.Hint(name, AttributesOf(spot))}");
        }
        SetText(spot);
        BindClips(spot);
        // Clips are done by now. The other elements are grouped by name, so that a member that is
        // a list gets its items in one go.
        foreach (var group in spot.Part.Data.Where(data => !IsClip(data)).GroupBy(data => data.Name, StringComparer.OrdinalIgnoreCase))
        {
            if (!spot.Components.Exists(component => TrySetData(spot, component, group.Key, [.. group])))
                problems.Add(group.First().Place, $"{spot.Part.Name} has no '{group.Key}'; nodes begin with a capital letter.{Nearest.Hint(group.Key, AttributesOf(spot))}");
        }
    }

    private void SetPlace(Spot spot, string name, Written value)
    {
        // The node's name is on the part already and is let through without a setting. For the
        // others, Set gives null if it takes the value, or else a text that says what it expects.
        if (!name.Equals("name", StringComparison.OrdinalIgnoreCase) && spot.Place.Set(name, value.Text) is { } expected)
            problems.Add(value.Place, $"{name} can't be '{value.Text}': write {expected}.");
    }

    private void SetDotted(Spot spot, string type, string name, Written value)
    {
        // A missing class was told when the components were listed.
        if (ComponentOf(spot, type) is { } component && !TrySet(spot, component, name, value))
            problems.Add(value.Place, $"{component.Type.Name} has no '{name}'.{Nearest.Hint(name, AttributesOf(component))}");
    }

    private void SetText(Spot spot)
    {
        if (spot.Part.Text is not { } text || string.IsNullOrWhiteSpace(text.Text))
            return;
        // The first component with a content member gets the text, even one that takes no plain
        // attributes.
        var taker = spot.Components.Find(component => ContentOf(component) != null);
        if (taker == null || !TrySet(spot, taker, ContentOf(taker)!, Flowing(text)))
            problems.Add(text.Place, $"{spot.Part.Name} takes no text between its tags.");
    }

    private static string? ContentOf(ComponentPlan component) => Elements.AttributeOf(component.Type)?.Content;

    /// <summary>Line ends and indentation belong to the file, not to the text.</summary>
    private static Written Flowing(Written text)
    {
        // Three lines with 'Hello', nothing and an indented 'world' become 'Hello world'. Spaces
        // within a line stay as they are.
        var lines = text.Text.Split('\n', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        return text with { Text = string.Join(' ', lines) };
    }

    private static IEnumerable<string> AttributesOf(Spot spot) =>
        spot.Components.Where(component => component.TakesAttributes).SelectMany(AttributesOf).Concat(PlacePlan.Names).Concat(spot.Part.Parameters);

    private static IEnumerable<string> AttributesOf(ComponentPlan component) =>
        Members.Of(component.Type).All.Select(member => member.PlainName).Concat(Members.Of(component.Type).Events.Select(e => e.Name));

    /// <summary>
    /// True means that the component has such a member or event, even if the value could not be
    /// read. That problem is told by then, and a false would send the caller on to the next
    /// component and to a second message.
    /// </summary>
    private bool TrySet(Spot spot, ComponentPlan component, string name, Written value)
    {
        if (Members.Of(component.Type).Find(name) is { } member)
        {
            if (Read(Goal.Of(component.Type, member), value, spot) is { } made)
                Add(component, member, made, value.Place);
            // Marked after a failed read too, so that BindRest neither fills the member by its
            // name nor reports it again.
            spot.Set.Add((component.Index, member.Name));
            return true;
        }
        // Members are asked first, so an event is found only if no member has the name.
        if (Members.Of(component.Type).Events.FirstOrDefault(e => e.Name.Equals(name, StringComparison.OrdinalIgnoreCase)) is not { } happening)
            return false;
        // The listener is created for each branch, since it calls a component of that branch.
        if (Read(new(happening.EventHandlerType!, $"{component.Type.Name}.{happening.Name}"), value, spot) is { } listener)
            component.Settings.Add(new(value.Place, happening.Name, (target, branch) => happening.AddEventHandler(target, (Delegate)listener(branch)!)));
        return true;
    }

    /// <summary>
    /// The value is asked for when the setting is applied, so a reference leads to a part of the
    /// branch being made.
    /// </summary>
    private static void Add(ComponentPlan component, Member member, Value value, FilePlace place) =>
        component.Settings.Add(new(place, member.Name, (target, branch) => member.Set(target, value(branch))));

    /// <summary>
    /// Answers like TrySet, but looks for members alone: an event can't be written as an element.
    /// </summary>
    private bool TrySetData(Spot spot, ComponentPlan component, string name, Part[] data)
    {
        if (Members.Of(component.Type).Find(name) is not { } member)
            return false;
        if (ReadData(Goal.Of(component.Type, member), data, spot) is { } value)
            Add(component, member, value, data[0].Place);
        spot.Set.Add((component.Index, member.Name));
        return true;
    }

    /// <summary>Members for parts of the screen that the template doesn't mention take the node of their name.</summary>
    private void BindRest(Spot spot)
    {
        foreach (var component in spot.Components)
        {
            Component? sample = null;
            foreach (var member in Members.Of(component.Type).References)
            {
                // The sample shows whether the constructor fills the member by itself. It is
                // created for the first member that needs it and kept for the component's others,
                // so constructors already run while a template is bound.
                if (spot.Set.Contains((component.Index, member.Name)) || member.Get(sample ??= (Component)Activator.CreateInstance(component.Type)!) != null)
                    continue;
                var name = member.PlainName;
                // A node of the right name that another file brings along doesn't count.
                var named = AllBelow(spot)
                    .Where(below => below.Part.Place.File == component.OwnFile && below.Part.NodeName.Equals(name, StringComparison.OrdinalIgnoreCase))
                    .ToArray();
                // With two nodes of the name none is chosen. A member that can be null then stays
                // empty without a message.
                if (named.Length == 1 && Reference(member.Type, named[0]) is { } value)
                    Add(component, member, value, component.Place);
                else if (!member.CanBeNull)
                    problems.Add(component.Place, $"{component.Type.Name}.{member.Name} stays empty: {WhyNot(name, named, member, spot)}");
            }
        }
    }

    /// <summary>Where no size is written, texts and rows are as large as they need.</summary>
    private void FollowContent(Spot spot)
    {
        var (width, height) = (spot.Place.IsWidthOpen, spot.Place.IsHeightOpen);
        // Rows and the like see to it themselves.
        if ((!width && !height) || !spot.Components.Exists(component => component.Type.IsAssignableTo(typeof(IMeasured)))
            || spot.Components.Exists(component => component.Type.IsSubclassOf(typeof(ItemContainer))))
            return;
        var follower = new ComponentPlan(components++, typeof(SizeFromContent), spot.Part.Place);
        // With a written width and an open height, this sets Width to false and Height to true.
        follower.Settings.Add(new(spot.Part.Place, "", (made, _) => (((SizeFromContent)made).Width, ((SizeFromContent)made).Height) = (width, height)));
        spot.Components.Add(follower);
    }

    /// <summary>
    /// A single node means that the name was right but nothing on it fits the member's type.
    /// </summary>
    private string WhyNot(string name, Spot[] named, Member member, Spot spot) => named.Length switch
    {
        0 => $"no node is named '{name}'. Write {name}=\"a node\", or make it nullable.{Nearest.Hint(name, AllBelow(spot).Select(below => below.Part.NodeName))}",
        1 => $"the node '{named[0].Part.NodeName}' {Shows(named[0])}, no {NameOf(member.Type)}.",
        _ => $"{named.Length} nodes are named '{name}'. Write {name}=\"a path\".",
    };

    private IEnumerable<Spot> AllBelow(Spot spot)
    {
        // If the root is 0, its child A 1, A's child 2 and the second child B 3, then A ends at 3
        // and yields just 2, while the root ends at 4. It needs the End that Lay sets after the
        // children.
        for (var i = spot.Index + 1; i < spot.End; i++)
            yield return spots[i];
    }
}
