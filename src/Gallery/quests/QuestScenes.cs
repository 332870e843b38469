/*
 * Shows the popups of a quest over the lobby: its road, its explanations and the claim of its
 * prizes. QuestLobbyScene prepares a logged-in player whose quests have been fetched, on which
 * both scenes rely. Their local Show functions clear the open popups first, so a step doesn't
 * depend on what the one before left open. The steps with a boost quest replace the player's quest
 * on the server, and later steps then work on that one.
 */
using cardGames;
using cardGames.quests;
using common;
using common.ims.model;
using LocalServer;

namespace Gallery.quests;

/// <summary>The lobby of the sample player, who has a quest.</summary>
public abstract class QuestLobbyScene : GalleryScene
{
    public override string Player => SamplePlayer.Device;

    public override void Prepare(TestGame game)
    {
        // Logging in comes first, as the rest acts for that player. The quests are fetched last,
        // because SampleQuests.Held throws while there is none.
        game.LogIn();
        game.LoadWardrobe();
        game.GiveSample("");
        game.FetchQuests();
    }
}

/// <summary>The quest's road with its tables, and the plain one that scrolls.</summary>
public sealed class QuestPopupScene : QuestLobbyScene
{
    private static QuestsController Quests => QuestsController.Instance;

    public override void Build(Stage stage)
    {
        SampleLobby.OpenOnStore(stage.Root);
        Quests.OpenQuestPopup();
        stage.Step("The stages fill", () => stage.Host.Run(8));
        stage.Step("How it works", () => CardGamesPopupManager.Instance.ShowQuestInfoPopup(isBoost: false, close_delegate: null));
        stage.Step("The announcement", () => CardGamesPopupManager.Instance.ShowQuestUnlockedPopup(AddMode.ShowAndRemove, close_delegate: null));
        // PlainZone is read only when the step runs, and throws if the messages haven't arrived by
        // then.
        stage.Step("The plain road", () => Show(() => Quests.ShowQuestPopupFromBanner(SampleQuests.Held, SampleQuests.PlainZone)));
        stage.Step("A boost quest", () => Show(() =>
        {
            stage.Game.BeginQuest(QuestKind.Boost);
            // Finishes the stages up to the second, so the road opens with prizes to collect.
            stage.Game.FinishStages(2);
            Quests.OpenQuestPopup();
        }));
        stage.Step("Collect", () => stage.Game.Press("Collect"));

        void Show(Action open)
        {
            PopupManager.Instance.RemovePopups();
            open();
            stage.Host.Run(9);
        }
    }
}

/// <summary>The claim of a finished quest in its five layouts, and the sum of a boost quest's prizes.</summary>
public sealed class QuestRewardPopupScene : QuestLobbyScene
{
    public override void Build(Stage stage)
    {
        SampleLobby.OpenOnStore(stage.Root);
        var coins = new IMSGoodsList { Coins = [50_000] };
        var pack = new IMSGoodsList { Packs = [new(quantity: 1, numCardInPack: 4, maxRarity: 5, maxRarityNumCards: 1)] };
        Show(pack, coins);
        stage.Step("Coins and goods", () => Show(pack, coins + pack));
        stage.Step("Goods", () => Show(pack, pack));
        stage.Step("One thing", () => Show(pack, new()));
        stage.Step("Coins alone", () => Show(new(), coins));
        stage.Step("All prizes of a boost quest", () =>
        {
            PopupManager.Instance.RemovePopups();
            stage.Game.BeginQuest(QuestKind.Boost);
            stage.Game.FinishStages(5);
            QuestsController.Instance.ShowQuestAwardPopup();
        });
        stage.Step("The last prize", () => stage.Game.Press("Click to continue"));

        static void Show(IMSGoodsList main, IMSGoodsList secondary)
        {
            PopupManager.Instance.RemovePopups();
            // Works on the client's copy of the quest: both bundles of the last stage are
            // overwritten, then its id becomes the only completed one, and only then is the popup
            // opened. As both are set on each call, no goods remain from an earlier layout; an
            // empty list stands for a missing half.
            var quest = SampleQuests.Held;
            quest.Stages[^1].MainImsGoodsList = main;
            quest.Stages[^1].SecondaryImsGoodsList = secondary;
            QuestsController.Instance.CompletedQuests.Reset([quest.QuestId]);
            QuestsController.Instance.ShowQuestAwardPopup();
        }
    }
}
