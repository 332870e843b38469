using System.Numerics;
using cardGames.collectibles.controllers;
using common;
using common.collectibles;
using Engine;

namespace cardGames.views;

/// <summary>The popup that holds an album's screen. A flick turns from set to set.</summary>
public sealed class CollectiblesPopup : PopupBase, IDrag
{
    private const float LeastSwipe = 20;

    private bool firstTimeShow = true;

    public CollectiblesView m_collectiblesView = null!;

    /// <summary>Whoever opens an album plays its sound.</summary>
    public CollectiblesPopup() => openingSound = "";

    /// <summary>The bundle that the popup came from, which it unloads at its end.</summary>
    public string bundlename { get; set; } = "";

    private static CardGamesCollectiblesController Albums => CardGamesCollectiblesController.Instance;

    private bool ShowsSetAlone => m_collectiblesView is var screen && screen.setView.Node.IsActive && !screen.IsCovered;

    /// <summary>Runs again whenever a popup that covered the album has closed, and then brings it up to date.</summary>
    public override void Show(PopupManager manager)
    {
        if (!firstTimeShow && m_collectiblesView.Model is { } album)
            Albums.GetAlbumForVisualUpdates(album.id, m_collectiblesView.UpdateViews);
        firstTimeShow = false;
        base.Show(manager);
    }

    public override void PlayOpenAnimation() => FadeIn(seconds: .3);

    public override void Close()
    {
        base.Close();
        if (!IsDismissed)
            return;
        CardGamesSoundsController.Instance.StopAlbumOpening();
        CardGamesStateController.Instance.ClearShouldShowCollectiblesUnlocked();
        Albums.ClearAllNewFlagsFromCards();
        m_collectiblesView.Leave();
    }

    /// <summary>The key does what the page's own button does. While that can't be pressed, as during an animation, it closes the album.</summary>
    public override void OnBackButtonClicked()
    {
        if (m_collectiblesView.WaysBack.FirstOrDefault(button => button.CanBeUsed && Host.CanClick(button.Node)) is { } back)
            back.Click();
        else
            Albums.CloseView();
    }

    /// <summary>What is too short for a flick stays a click.</summary>
    public void OnBeginDrag(PointerEvent e)
    {
        if (!ShowsSetAlone || Vector2.Distance(e.Position, e.PressPosition) < LeastSwipe)
            e.Pass();
    }

    /// <summary>A drag that goes more up or down than to the side can't mean the page.</summary>
    public void OnEndDrag(PointerEvent e)
    {
        var (way, rise) = (e.Position.X - e.PressPosition.X, e.Position.Y - e.PressPosition.Y);
        if (!ShowsSetAlone || Math.Abs(way) < Math.Max(LeastSwipe, Math.Abs(rise)) || m_collectiblesView.Controller?.LastOpenedAlbumModel is not { } album)
            return;
        if (way > 0 && album.page != 0)
            m_collectiblesView.setView.OpenPreviousPage();
        else if (way < 0 && album.page + 1 < album.sets.Count)
            m_collectiblesView.setView.OpenNextPage();
    }

    public void Button_OpenArchiveAlbums()
    {
        if (!m_collectiblesView.albumView.CheckForEndOfAlbum())
            CardGamesPopupManager.Instance.ShowAlbumsArchive();
    }

    protected override void OnDestroyed()
    {
        if (Host.IsEnding)
            return;
        m_collectiblesView.Leave();
        Singles.Find<RemoteAssetManager>()?.UnloadBundle(bundlename, unloadAllLoadedObjects: true);
    }
}
