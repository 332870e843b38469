/*
 * Puts the player's own name beside an opponent's and opens the name editor at once. The button
 * and the steps share Edit, which starts the editor from the name now shown; the steps go on
 * through Try, which types a name and presses accept.
 */
using cardGames.views;
using Engine;

namespace Gallery.avatars;

/// <summary>The name editor refuses a listed word; in another player's name the same word is masked.</summary>
public sealed class NameEditToolTipScene : WardrobeScene
{
    public override void Build(Stage stage)
    {
        var page = stage.Open("NameDesk");
        var editor = page.GetBelow<NameEditToolTipView>()!;
        var ownName = page.FindPath("Own/Name")!.Get<Text>()!;
        var opponent = SampleAvatars.Read("BigIdiot77", "0|2|1||1_hm14|1_fm06|1_om02|1_au05||");
        Show(page.Find("Own")!, SampleAvatars.Anouk);
        Show(page.Find("Opponent")!, opponent, ground: 1);
        page.FindPath("Opponent/Name")!.Get<Text>()!.Content = opponent.NickName!;
        page.Find("Edit")!.Get<Button>()!.Clicked += Edit;
        Edit();
        stage.Step("A listed word", () => Try("BigIdiot77"));
        stage.Step("Too short", () => Try("Al"));
        stage.Step("A good name", () => Try("  Annelies "));

        // A refused name leaves the text as it was.
        void Edit() => editor.Init(ownName.Content, (name, accepted) => ownName.Content = accepted ? name : ownName.Content);

        void Try(string name)
        {
            // Starts the editor afresh, so a step doesn't depend on how the last one left it.
            Edit();
            editor.m_inputText.Text = name;
            editor.m_acceptButton.Click();
        }
    }
}
