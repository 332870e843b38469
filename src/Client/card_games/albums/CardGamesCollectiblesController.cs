using common;
using common.collectibles;
using Engine;

namespace cardGames.collectibles.controllers;

public sealed class CardGamesCollectiblesController : Component
{
    public static CardGamesCollectiblesController Instance => Singles.Get<CardGamesCollectiblesController>();

    /// <summary>The album that the player looks at.</summary>
    public CollectiblesAlbumModel? albumModel { get; set; }

    protected override void OnCreated() => Singles.First(this);

    public void NewPacksAdded(int count) => NotBuilt.Yet();
}
