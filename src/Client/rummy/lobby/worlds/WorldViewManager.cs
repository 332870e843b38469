using System.Collections;
using Engine;

namespace rummy.views;

/// <summary>The templates of the lobby's tiles and badges, also for popups and overlays that show tables.</summary>
public sealed class WorldViewManager : Component
{
    public static WorldViewManager Instance => Singles.Get<WorldViewManager>();

    public Template CollectibleTablePrefab => Host.Templates.Find(nameof(CollectibleTableView));

    public Template QuestRewardPrefab => Host.Templates.Find(nameof(QuestLobbyRewardView));

    public Template QuestRewardVerticalPrefab => Host.Templates.Find("QuestLobbyRewardVertical");

    public Template TopicalRewardPrefab => Host.Templates.Find(nameof(TopicalLobbyRewardView));

    protected override void OnCreated() => Singles.First(this);

    /// <summary>
    /// A routine that compiles the templates of the worlds, and of what the first press on a table opens. It takes one a frame, so that the lobby
    /// doesn't have to do it when it fills, nor the press.
    /// </summary>
    public IEnumerator Prepare()
    {
        foreach (var template in (string[])[nameof(WorldView), nameof(PromoWorldView), nameof(SearchingForPlayerPopup)])
        {
            yield return null;
            Host.Templates.Find(template).Prepare(Host);
        }
        for (var rank = 1; rank <= MatchLook.HighestRank; rank++)
        {
            foreach (var isWild in (bool[])[false, true])
            {
                yield return null;
                TilePrefab(new(rank, isWild, Title: "")).Prepare(Host);
            }
        }
    }

    /// <summary>The tile in the colours of the look's rank. Open it, then call <see cref="MatchView.Init"/>.</summary>
    public Template TilePrefab(MatchLook look) => Host.Templates.Find(look.IsWild ? "WildMatchView" : nameof(MatchView), look.Colors);
}
