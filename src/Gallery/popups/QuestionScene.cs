using common;
using Engine;

namespace Gallery.popups;

/// <summary>What a player is asked before she sits down, over the lobby.</summary>
public sealed class QuestionScene : GalleryScene
{
    public override string Group => "Screens";

    public override void Build(Stage stage)
    {
        SampleLobby.Open(stage);
        void Ask() => PopupManager.Instance.AddPopup(stage.Open("Question"), AddMode.ShowAndRemove);
        Ask();
        stage.Step("Say no", () => stage.Host.Click(PopupManager.Instance.GetOpenPopup!.Node.Find("No")!));
        stage.Step("Ask again", Ask);
    }
}
