using common;
using Engine;
using rummy.models;

namespace rummy.views;

/// <summary>The badge of a table at which the quest gives bags.</summary>
[Element]
public sealed class QuestLobbyRewardView : Component
{
    public Text text = null!;
    public Picture Theme = null!;

    /// <returns>True if the quest counts this table.</returns>
    public bool UpdateDisplay(RummySitAndGoMatch rummyMatch) => NotBuilt.YetReturns(false);
}
