using common;
using Engine;

namespace Gallery.popups;

/// <summary>Names as players write them: those in Hebrew run from right to left, one such letter alone doesn't turn a name.</summary>
public sealed class NamesScene : GalleryScene
{
    private static readonly string[] Names = ["Anouk", "אביגיל", "דניאל 7", "Tom א", "נועה (Noa)", "Mirela & רון"];

    public override void Build(Stage stage)
    {
        var list = stage.Open("NameList").Find("List")!;
        foreach (var name in Names)
            stage.Host.Templates.Open("NameLine", list).Find("Name")!.Get<Text>()!.WriteName(name);
    }
}
