using cardGames.quests;
using cardGames.quests.models;
using Engine;
using rummy.models;
using SkiaSharp;

namespace rummy.views;

/// <summary>The badge of a table at which the quest gives bags.</summary>
[Element]
public sealed class QuestLobbyRewardView : Component
{
    public Text text = null!;
    public Picture Theme = null!;

    /// <summary>The bag's level.</summary>
    public Picture Wings = null!;

    /// <summary>A tile has no room for it.</summary>
    public Text? upToText;

    /// <returns>True if the quest counts this table. One that has only prizes left counts none.</returns>
    public bool UpdateDisplay(RummySitAndGoMatch rummyMatch)
    {
        var quests = QuestsController.Instance;
        if (quests.GetActiveQuest() is not { State: QuestState.Active } quest || quests.HasEnded(quest))
            return false;
        if (quest.QuestBoostDefilterList.Find(entry => LevelsUtils.IsMatchInFilter(rummyMatch, entry.TableFilterData as RummyTableFilterData)) is not { } boost)
            return false;
        Wings.Art = quests.QuestBoostLevelImages.ElementAtOrDefault(boost.BagData.BagId);
        text.Content = $"{boost.BagData.BagQuantity}x";
        Theme.Art = quests.GetQuestBoostIcon_Lobby(quest.QuestId);
        return true;
    }

    public void SetVisualToHideOnTablePopup() => Node.Destroy();

    public void ApplyTint(SKColorF tint)
    {
        foreach (var part in new Visual?[] { text, Theme, Wings, upToText }.OfType<Visual>())
            part.Tint = new(part.Tint.Red * tint.Red, part.Tint.Green * tint.Green, part.Tint.Blue * tint.Blue, part.Tint.Alpha * tint.Alpha);
    }
}
