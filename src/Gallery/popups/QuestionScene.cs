using common;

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
        stage.Click("No", "Say no");
        stage.Step("Ask again", Ask);
    }
}
