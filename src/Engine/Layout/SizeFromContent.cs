using System.Numerics;

namespace Engine;

/// <summary>
/// Gives its node the size that its text or container asks for. Templates add it where no size is written. Below another
/// container that one decides.
/// </summary>
public sealed class SizeFromContent : Container
{
    public bool Width { get; set; } = true;
    public bool Height { get; set; } = true;

    public override Vector2 Measure(float width) => Content?.Measure(Width ? width : SizeOf(Node).X) is { } wanted ? Open(wanted) : SizeOf(Node);

    protected internal override void Arrange()
    {
        if (Content is { } content && !IsArrangedFromAbove)
            Node.Take(Node.Stretch + Open(content.Measure(Width ? float.PositiveInfinity : SizeOf(Node).X)) - SizeOf(Node));
    }

    private IMeasured? Content
    {
        get
        {
            IMeasured? content = null;
            foreach (var component in Node.Components)
            {
                // A container arranges what the visual lies behind, so it goes first.
                if (component != this && component is IMeasured measured && (content == null || component is Container))
                    content = measured;
            }
            return content;
        }
    }

    private bool IsArrangedFromAbove =>
        Node.Parent is { } parent && parent.Components.Any(component => component is Container and not SizeFromContent && component.Enabled);

    private Vector2 Open(Vector2 wanted) => new(Width ? wanted.X : SizeOf(Node).X, Height ? wanted.Y : SizeOf(Node).Y);
}
