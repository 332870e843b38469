using cardGames.collectibles.controllers;
using cardGames.views;
using common;

namespace cardGames.collectibles.views;

/// <summary>Says that albums have opened, with the cover of the first.</summary>
public sealed class CollectiblesUnlockedPopup : OverlayPopupBase
{
    public AlbumCoverView cover = null!;

    public override void CloseButtonClicked() => Leave();

    protected override void OnStarted()
    {
        base.OnStarted();
        if (CardGamesCollectiblesController.Instance.Basecontroller.albumModel is { } album)
            cover.Show(album);
    }
}
