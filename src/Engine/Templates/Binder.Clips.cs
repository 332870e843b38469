/*
 * Reads a node's Clip elements into one ClipSet and adds it to the node's Animator as a setting.
 * BindClips goes through the clips in their written order: ReadMove and ReadTracks turn moves into
 * tracks, ReadCall relies on FindCall, and ReadChange reads how clips follow each other. Tracks
 * and calls keep their node as a path from the animator's node, made by PathTo, and not as an
 * index. Faulty pieces are added to the problems and left out, and reading goes on.
 */
using System.Numerics;

namespace Engine;

/// <summary>
/// Clips, which make their node an animator. In a <c>move</c> each attribute holds its keys instead of a value; a
/// <c>call</c> names an operation; <c>enter</c> and <c>next</c> say when a clip begins by itself.
/// </summary>
internal sealed partial class Binder
{
    private static readonly string[] ClipAttributes = ["name", "length", "loops", "start"];
    private static readonly string[] ChangeAttributes = ["to", "when", "atEnd", "blend"];

    private void BindClips(Spot spot)
    {
        var written = spot.Part.Data.Where(IsClip).ToArray();
        if (written.Length == 0 || ComponentOf(spot, nameof(Animator)) is not { } animator)
            return;
        var clips = new List<Clip>();
        var changes = new List<Change>();
        string? start = null;
        foreach (var part in written)
        {
            CheckAttributes(part, ClipAttributes);
            var name = part.Attributes.TryGetValue("name", out var own) ? own.Text : "";
            if (name == "")
                problems.Add(part.Place, "a clip needs a name.");
            // A screen can have its own clip in the place of one that its template brings along.
            clips.RemoveAll(known => known.Name == name);
            // The replaced clip's own next and enter go with it. A next of another clip that leads
            // to this name stays, since it finds the new clip by name.
            changes.RemoveAll(known => known.From == name || (known.From == null && known.To == name));
            clips.Add(new(name, Take<double>(part, "length"), Take<bool>(part, "loops"))
            {
                Tracks = [.. part.Data.Where(data => data.Name == "move").SelectMany(move => ReadMove(move, spot))],
                Calls = [.. part.Data.Where(data => data.Name == "call").Select(call => ReadCall(call, spot)).OfType<TimedCall>()],
            });
            if (Take<bool>(part, "start"))
                start = name;
            changes.AddRange(part.Data.Where(data => data.Name is "next" or "enter").Select(change => ReadChange(change, name)).OfType<Change>());
            foreach (var other in part.Data.Where(data => data.Name is not ("move" or "call" or "next" or "enter")))
                problems.Add(other.Place, $"a clip has no '{other.Name}'.{Nearest.Hint(other.Name, ["move", "call", "next", "enter"])}");
        }
        // Checked after the loop, because a next may name a clip that is written further down.
        foreach (var change in changes.Where(change => clips.TrueForAll(clip => clip.Name != change.To)))
            problems.Add(written[0].Place, $"there is no clip '{change.To}' to go on with.{Nearest.Hint(change.To, clips.Select(clip => clip.Name))}");
        var set = new ClipSet(clips, start) { Changes = changes };
        // The set is built once, here, so the animators of all branches made from this plan share
        // it.
        Add(animator, Members.Of(typeof(Animator)).Find(nameof(Animator.Clips))!, _ => set, written[0].Place);
    }

    private static bool IsClip(Part data) => data.Name == "Clip";

    private IEnumerable<Track> ReadMove(Part move, Spot from)
    {
        var target = from;
        // Taken out of the attributes, because each one that remains is read as a member to move.
        if (move.Attributes.Remove("node", out var node) && (target = Find(node, from)) == null)
        {
            problems.Add(node.Place, $"there is no node '{node.Text}'.{Nearest.Hint(node.Text, spots.Select(known => known.Part.NodeName))}");
            return [];
        }
        return move.Attributes.SelectMany(attribute => ReadTracks(attribute.Key, attribute.Value, from, target)).ToArray();
    }

    private IEnumerable<Track> ReadTracks(string name, Written keys, Spot from, Spot target)
    {
        if (!values.TryRead(typeof(Curve), keys.Text, out var curve, out var advice))
        {
            problems.Add(keys.Place, $"{name} can't follow '{keys.Text}': {advice}");
            return [];
        }
        var (component, member) = FindMoved(target, name, keys.Place);
        // Without a component it is the node itself that moves.
        var owner = component?.Type ?? typeof(Node);
        // Both lengths of a scale are mostly the same.
        string[] members = Members.Of(owner).Find(member)?.Type == typeof(Vector2) ? [member + ".X", member + ".Y"] : [member];
        // Both names lead into the same Vector2, so the first answers for the second.
        if (Channel.FaultOf(owner, members[0]) is { } fault)
        {
            problems.Add(keys.Place, fault);
            return [];
        }
        return members.Select(each => new Track(each, (Curve)curve!, PathTo(target, from, keys.Place), component?.Type.Name));
    }

    /// <summary>"x" is the node's, "fontSize" and "tint.alpha" the element's, "Group.opacity" that of a further component.</summary>
    private (ComponentPlan? Component, string Member) FindMoved(Spot target, string name, FilePlace place)
    {
        // The node's members go first. A component's member of the same name is reached with its
        // class in front, as in 'Group.x'.
        if (IsOf(typeof(Node), name))
            return (null, name);
        if (target.Components.Find(known => known.TakesAttributes && IsOf(known.Type, name)) is { } own)
            return (own, name);
        // An unknown name without a class goes to the component that takes attributes, so that
        // ReadTracks looks for the fault there.
        if (name.IndexOf('.') is not (> 0 and var dot))
            return (target.Components.Find(known => known.TakesAttributes), name);
        // A class that the node lacks is added even now, after Lay. That works because Bind starts
        // BindRest only when the attributes of all nodes are done. The first dot splits the name,
        // since the member may have one too: 'Group.tint.alpha' is 'tint.alpha' of Group.
        if (ComponentOf(target, name[..dot]) == null && FindClass(name[..dot], place) is { } type)
            AddComponent(target, type, place, false);
        return (ComponentOf(target, name[..dot]), name[(dot + 1)..]);
    }

    /// <summary>
    /// Looks up the first piece alone: 'tint.alpha' belongs to an owner that has a 'tint', whatever
    /// follows the dot.
    /// </summary>
    private static bool IsOf(Type owner, string member) => Members.Of(owner).Find(member.Split('.')[0]) != null;

    private TimedCall? ReadCall(Part call, Spot from)
    {
        CheckAttributes(call, ["time", "do"]);
        if (!call.Attributes.TryGetValue("do", out var what))
        {
            problems.Add(call.Place, "a call needs the operation that it calls: do=\"Close\".");
            return null;
        }
        // The null says that a clip hands over no value, so the operation gets the written
        // argument or none.
        return FindCall("the clip", what, from, null) is { } found
            ? new(Take<double>(call, "time"), found.Operation.Name, found.Argument, PathTo(found.Spot, from, what.Place))
            : null;
    }

    private Change? ReadChange(Part change, string clip)
    {
        CheckAttributes(change, ChangeAttributes);
        var leadsOn = change.Name == "next";
        var when = change.Attributes.TryGetValue("when", out var written) ? written.Text : "";
        // True for a next without 'to' and for an enter with one, which are both faults.
        if (leadsOn != change.Attributes.TryGetValue("to", out var to))
        {
            problems.Add(change.Place, leadsOn ? "next needs the clip that follows: to=\"Idle\"." : "enter begins its own clip; for another one write next.");
            return null;
        }
        try
        {
            // In a clip 'Open', a next to 'Idle' leads from 'Open' to 'Idle', while an enter leads
            // to 'Open' from null. BindClips tells the two apart by that null when it replaces a
            // clip.
            return new(leadsOn ? to!.Text : clip, leadsOn ? clip : null, when, Take<bool>(change, "atEnd"), Take<double>(change, "blend"));
        }
        catch (FormatException e)
        {
            problems.Add(written!.Place, e.Message);
            return null;
        }
    }

    /// <summary>
    /// A missing attribute gives 0 or false without a problem. An unreadable one gives the same but
    /// is reported, so the rest of the clip can still be read.
    /// </summary>
    private T Take<T>(Part part, string name) where T : struct
    {
        if (!part.Attributes.TryGetValue(name, out var text))
            return default;
        if (values.TryRead(typeof(T), text.Text, out var value, out var advice))
            return (T)value!;
        problems.Add(text.Place, $"{name} can't be '{text.Text}': {advice}");
        return default;
    }

    private void CheckAttributes(Part part, string[] known)
    {
        foreach (var (name, value) in part.Attributes.Where(attribute => !known.Contains(attribute.Key, StringComparer.OrdinalIgnoreCase)))
            problems.Add(value.Place, $"{part.Name} has no '{name}'.{Nearest.Hint(name, known)}");
    }

    /// <summary>Animators find their nodes by path, so the names on the way must tell the nodes apart.</summary>
    private string PathTo(Spot target, Spot from, FilePlace place)
    {
        // Climbs from the asking node to the nearest one that is the target or lies above it, then
        // goes down. From A/B to A/C/D this gives '../C/D', and from a node to itself an empty
        // path. It needs a common root, which holds because Lay starts from a single part.
        var names = new List<string>();
        var shared = from;
        while (!Above(target).Contains(shared))
        {
            names.Add("..");
            shared = shared.Parent!;
        }
        foreach (var spot in Above(target).TakeWhile(spot => spot != shared).Reverse())
        {
            var name = spot.Part.NodeName;
            // A step by name takes the first child that has it, so a later child of the same name
            // could not be reached. First finds at least the spot itself.
            if (AllBelow(spot.Parent!).First(other => other.Parent == spot.Parent && other.Part.NodeName == name) != spot)
                problems.Add(place, $"the clip would take another node '{name}': give this one a name of its own.");
            names.Add(name);
        }
        return string.Join('/', names);
    }
}
