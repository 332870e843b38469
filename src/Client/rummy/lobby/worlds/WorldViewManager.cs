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

    /// <summary>The tile in the colours of the look's rank. Open it, then call <see cref="MatchView.Init"/>.</summary>
    public Template TilePrefab(MatchLook look) => Host.Templates.Find(look.IsWild ? "WildMatchView" : nameof(MatchView), look.Colors);
}
