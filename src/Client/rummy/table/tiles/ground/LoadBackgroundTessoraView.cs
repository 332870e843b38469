using Engine;
using rummy.controllers;

namespace rummy.views;

/// <summary>Puts the room and the felt of the match's world in place of the table's own, as far as they have been loaded.</summary>
[Element]
public sealed class LoadBackgroundTessoraView : Component
{
    public Node BackgroundHolder = null!;
    public Node DefaultBackground = null!;
    public Picture BoardPlane = null!;

    protected override void OnCreated()
    {
        if (TableGraphicsLoader.Instance is not TableGraphicsLoaderTessora loader)
            return;
        DefaultBackground.Active = loader.LoadedBackground == null;
        loader.LoadedBackground?.Open(BackgroundHolder);
        BoardPlane.Art = loader.Loaded_table ?? BoardPlane.Art;
    }
}
