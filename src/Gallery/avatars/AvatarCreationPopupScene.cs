/*
 * Opens the avatar creation popup over the wardrobe that the base class loads, then offers a step
 * for each item tab and steps that press the random, undo and rename controls.
 */
using cardGames;
using common;
using static common.models.MAvatarModel;

namespace Gallery.avatars;

public sealed class AvatarCreationPopupScene : WardrobeScene
{
    public override void Build(Stage stage)
    {
        MAvatarController.Instance.UserLeveledUp(17, 20);
        var creator = CardGamesPopupManager.Instance.ShowMavatarCreationPopup(AddMode.ShowAndRemove, close_delegate: null);
        // None is skipped; Outfit, for example, gives "OutfitTab" and "Outfit".
        foreach (var category in Enum.GetValues<ItemType>().Where(type => type != ItemType.None))
            stage.Click($"{category}Tab", $"{category}");
        stage.Step("Surprise", creator.m_myAvatar.Button_Random_Avatar);
        stage.Step("Undo", creator.m_myAvatar.Button_Undo);
        stage.Step("Rename", creator.m_myAvatar.OpenNameEditConsole);
    }
}
