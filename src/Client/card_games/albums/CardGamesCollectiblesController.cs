using common.collectibles;
using Engine;

namespace cardGames.collectibles.controllers;

public sealed class CardGamesCollectiblesController : Component
{
    private static readonly PerHost<CardGamesCollectiblesController?> first = new();

    public static CardGamesCollectiblesController? Instance => first.Value;

    /// <summary>The album that the player looks at.</summary>
    public CollectiblesAlbumModel? albumModel { get; set; }

    protected override void OnCreated() => first.Value ??= this;
}
