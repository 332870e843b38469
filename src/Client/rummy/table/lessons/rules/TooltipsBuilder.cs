/*
 * Builds the node of a tooltip and wires its NewTooltipView, which later runs the delays, the
 * showing and the hiding. GeneratePrefabTooltip starts from a template with its own clip; the
 * public constructor makes a bare node, to which GenerateCustomTooltip or CreateEmptyBox adds a
 * plate. The chained setters store times in the view or subscribe to its events, and View hands
 * over the result. A flag fixed at creation decides which setters take effect, so one chain can't
 * change its kind halfway.
 */
using System.Numerics;
using Engine;

namespace rummy.views;

/// <summary>Makes one tooltip: from a template that animates itself, or from a plate and a text. What doesn't fit the kind is ignored.</summary>
public sealed class TooltipsBuilder
{
    /// <summary>
    /// Gap between the edges of tooltip and parent; SetPosition adds half the size separately.
    /// </summary>
    private const float EdgeDistance = 150;

    /// <summary>The hand lies at the lower edge.</summary>
    private const float BottomDistance = 350;

    public enum Position { None, TopRight, Top, TopLeft, CenterRight, Center, CenterLeft, BottomRight, Bottom, BottomLeft, Strache }

    private readonly bool generated_by_prefab;

    /// <summary>Begins a tooltip that is built from scratch.</summary>
    public TooltipsBuilder(Node parent) : this(new Node(parent, "ToolTipView"), isFromTemplate: false) { }

    private TooltipsBuilder(Node element, bool isFromTemplate)
    {
        generated_by_prefab = isFromTemplate;
        Element = element;
        // A view that the template already carries is kept, so the node has one view to configure.
        View = element.GetOrAdd<NewTooltipView>();
    }

    public Node Element { get; }

    public NewTooltipView View { get; }

    /// <summary>Begins a tooltip from a template. It stays hidden until it is shown.</summary>
    public static TooltipsBuilder GeneratePrefabTooltip(Node parent, Template template)
    {
        var builder = new TooltipsBuilder(template.Open(parent), isFromTemplate: true);
        // The setter does more than store the flag: it fetches the animator and switches the node
        // off, so the template must be open by now.
        builder.View.IsPrefab = true;
        return builder.SetDestroyer();
    }

    public static void SetAnchoring(Node trans, Position anch)
    {
        if (anch == Position.Strache)
        {
            trans.Fill();
        }
        else if (AnchorOf(anch) is { } anchor)
        {
            // Equal anchors pin the node to one point and leave its size alone. The pivot is its
            // centre, which is why SetPosition has to add half the size.
            trans.AnchorMin = trans.AnchorMax = anchor;
            trans.Pivot = new(.5f);
        }
    }

    public TooltipsBuilder GenerateCustomTooltip()
    {
        Element.Host.Templates.Open("TOOLTIP_FTUE", Element).Name = "backGround";
        return SetDestroyer();
    }

    public TooltipsBuilder CreateEmptyBox(Position position, float size_x, float size_y)
    {
        _ = new Node(Element, "backGround", box => box.Add<Picture>());
        return SetPosition(position).SetSize(size_x, size_y);
    }

    /// <summary>
    /// The coordinates are set at once, and the inward shift that the anchor has queued is still
    /// added to them at the end of the frame.
    /// </summary>
    public TooltipsBuilder CreateEmptyBox(Position position, float size_x, float size_y, float x, float y, float z) =>
        CreateEmptyBox(position, size_x, size_y).SetPosition(x, y, z);

    public TooltipsBuilder SetWaitAndEndTimes(float waitTime, float endtime)
    {
        if (!generated_by_prefab)
            return this;
        // Only a clip needs these: the view runs it for WaitTime, freezes it, and on hiding runs
        // it for EndTime before the node goes.
        View.WaitTime = waitTime;
        View.EndTime = endtime;
        return this;
    }

    public TooltipsBuilder SetLimitTime(float time)
    {
        View.LiveTime = time;
        return this;
    }

    public TooltipsBuilder SetSize(float size_x, float size_y)
    {
        Element.Size = new(size_x, size_y);
        return this;
    }

    /// <summary>Hangs the tooltip on that point of its parent, and moves it inwards at the end of the frame. Set the size first.</summary>
    public TooltipsBuilder SetPosition(Position position)
    {
        SetAnchoring(Element, position);
        // None and Strache have no anchor point, so there is no edge to move away from.
        if (AnchorOf(position) is not { } anchor)
            return this;
        // Y grows downwards. TopRight (1, 0) gives (-1, 1), so left and down; a centred axis gives
        // 0 and isn't shifted.
        var inwards = Vector2.One - 2 * anchor;
        // A 550 by 200 tooltip at TopLeft moves by (275 + 150, 100 + 150) = (425, 250); at Bottom,
        // Y becomes -(100 + 350) = -450.
        var offset = inwards * (Element.Size / 2 + new Vector2(EdgeDistance, anchor.Y == 1 ? BottomDistance : EdgeDistance));
        // The shift is computed now but added later, so a second call adds its own shift to the
        // first.
        View.ResetPosition(offset.X, offset.Y, 0, by => Element.Position += by.AsVector2());
        return this;
    }

    public TooltipsBuilder SetPosition(float x, float y, float z)
    {
        Element.Position = new(x, y);
        Element.Lift = z;
        return this;
    }

    public TooltipsBuilder SetText(string caption, float fomtSize)
    {
        if (generated_by_prefab)
            return this;
        var label = Element.Host.Templates.Open("TooltipLabel", Element).Get<Text>()!;
        label.Node.Name = "Label";
        label.FontSize = fomtSize;
        label.Content = caption;
        return this;
    }

    public TooltipsBuilder SetShowAnimation(float time, Ease ease)
    {
        if (generated_by_prefab)
            return this;
        // Otherwise it would stand there at full size while its show is delayed.
        Element.Scale = Vector2.Zero;
        View.ShowActionDelegate += () => Element.ScaleTo(1, time, ease).From(0);
        return this;
    }

    public TooltipsBuilder SetHideAnimation(float time, Ease ease)
    {
        // The callback is the view's Complete, which reports the next step and then has the node
        // destroyed, so it must run after the shrinking. With no subscriber here, hiding a custom
        // tooltip does nothing.
        if (!generated_by_prefab)
            View.HideActionDelegate += hidden => Element.ScaleTo(0, time, ease).Then(hidden);
        return this;
    }

    public TooltipsBuilder AddFrame(NewTooltipView view)
    {
        View.frames.Add(view);
        return this;
    }

    public TooltipsBuilder SetDestroyer()
    {
        // Both Generate methods call this already. A chain that uses only CreateEmptyBox has to
        // call it itself, or the node outlives its hiding.
        View.Destroer += static element => element.Destroy();
        return this;
    }

    private static Vector2? AnchorOf(Position position) => position switch
    {
        Position.TopLeft => new(0, 0),
        Position.Top => new(.5f, 0),
        Position.TopRight => new(1, 0),
        Position.CenterLeft => new(0, .5f),
        Position.Center => new(.5f, .5f),
        Position.CenterRight => new(1, .5f),
        Position.BottomLeft => new(0, 1),
        Position.Bottom => new(.5f, 1),
        Position.BottomRight => new(1, 1),
        _ => null,
    };
}
