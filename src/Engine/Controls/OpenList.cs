/*
 * Builds the whole list in its constructor: a layer under the drop-down with a canvas of its own,
 * a touch area for presses elsewhere, then the panel with a toggle for each option. Choosing,
 * pressing elsewhere and going back all call the owner's Close, which disposes this object and
 * lets the owner open a new one.
 */
using System.Numerics;

namespace Engine;

/// <summary>The list of a drop-down while it is open.</summary>
internal sealed class OpenList : IDisposable
{
    private const float Gap = 8;

    private readonly DropDown owner;
    private readonly Node layer;
    private readonly BackHandler back;

    public OpenList(DropDown owner)
    {
        this.owner = owner;
        layer = new Node(owner.Node, "Open", node =>
        {
            node.Fill();
            node.Add<Canvas>(canvas => canvas.Order = Canvas.Top);
        });
        back = owner.Host.Input.HandleBack(owner, () =>
        {
            owner.Close();
            return true;
        });
        CoverRest();
        var panel = owner.ListLook.Open(layer);
        var view = panel.GetBelow<ScrollView>() ?? throw new InvalidOperationException($"{owner}: the template '{owner.ListLook}' has no ScrollView for the options.");
        for (var i = 0; i < owner.Options.Count; i++)
            AddOption(view.Content, i);
        // Content plus what the panel needs around the view: content 300, panel 100 and view 80
        // ask for 320.
        Place(panel, view.Content.Height + panel.Height - view.Node.Height);
        // Only after Place, which settles the panel's size.
        if (owner.Chosen >= 0 && owner.Chosen < owner.Options.Count)
            view.Show(view.Content.Children[owner.Chosen], atOnce: true);
    }

    public void Dispose()
    {
        back.Dispose();
        layer.Destroy();
    }

    private void CoverRest() => new Node(layer, "Elsewhere", node =>
    {
        node.Add<TouchArea>();
        node.Add<Elsewhere>(elsewhere => elsewhere.Owner = owner);
    }).Size = owner.Host.Root.Size * 2;

    private void AddOption(Node list, int index)
    {
        var option = owner.OptionLook.Open<Toggle>(list);
        option.Caption = owner.Options[index];
        option.On = index == owner.Chosen;
        option.Clicked += () =>
        {
            // Closed first, so that whoever hears of the change finds no open list.
            owner.Close();
            owner.Chosen = index;
        };
    }

    /// <summary>Below the control, or above it if there is more room.</summary>
    private void Place(Node panel, float height)
    {
        var bounds = owner.Node.CanvasBounds;
        var size = owner.Node.Size;
        // Canvas units for each unit of the owner. A control 50 high that covers 100 has scale 2,
        // so 400 free below count as 200, less 16 for the gaps.
        var scale = bounds.Height / size.Y;
        var (above, below) = (bounds.Top / scale - 2 * Gap, (owner.Host.Root.Height - bounds.Bottom) / scale - 2 * Gap);
        // Below wins whenever the list fits there. Height 300 with 200 below and 250 above goes up
        // and is cut to 250.
        var goesDown = height <= below || below >= above;
        height = Math.Min(height, goesDown ? below : above);
        panel.AnchorMin = panel.AnchorMax = panel.Pivot = Vector2.Zero;
        panel.Size = new(size.X, height);
        panel.Position = new(0, goesDown ? size.Y + Gap : -height - Gap);
    }

    /// <summary>A press anywhere else closes the list, and does nothing more.</summary>
    private sealed class Elsewhere : Component, IPress
    {
        public DropDown? Owner;

        void IPress.OnPointerDown(PointerEvent e) => Owner?.Close();
    }
}
