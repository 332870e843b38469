using Engine;

namespace Gallery;

/// <summary>A picture with another one on its back.</summary>
[Element]
public class TwoSided : Component
{
    [Names(ContentKind.Picture)]
    public string Front { get; set; } = "";

    [Names(ContentKind.Picture)]
    public string Back { get; set; } = "";

    public Picture Face { get; set; } = null!;

    public bool ShowsBack { get; private set; }

    protected override void OnCreated() => Show(false);

    /// <summary>Shows the other side; to be called when the picture is seen from its edge.</summary>
    protected void Exchange() => Show(!ShowsBack);

    private void Show(bool back)
    {
        ShowsBack = back;
        Face.Art = back ? Back : Front;
    }
}
