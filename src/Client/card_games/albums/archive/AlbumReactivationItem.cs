/*
 * Fills one entry of a list of earlier albums and passes the player's choice on. SetData must run
 * before a click can be handled, since the handler reads the album and screen stored there. A
 * click first asks the screen's album page whether the album has ended, and only then has the
 * controller take the album up by its id.
 */
using cardGames.collectibles.controllers;
using common.collectibles;
using common.views;
using Engine;
using SkiaSharp;

namespace cardGames.views;

/// <summary>An earlier album that the player may take up.</summary>
[Element]
public sealed class AlbumReactivationItem : Component
{
    private CollectiblesAlbumModel m_album = null!;
    private CollectiblesView m_parent = null!;

    public AlbumCoverView m_cover = null!;
    public GoodsListPanelsView m_goods = null!;
    public Text m_numberOfSets = null!;
    public Button m_button = null!;
    public Shape m_completed = null!;
    public Shape m_background = null!;
    public Shape[] m_glows = [];

    // An album with another number of sets keeps the colours of the template.
    public SKColorF m_colorEasy;
    public SKColorF m_colorMedium;
    public SKColorF m_colorHard;
    public int m_setCountEasy = 4;
    public int m_setCountMedium = 8;
    public int m_setCountHard = 16;

    public void SetData(CollectiblesAlbumModel album, CollectiblesView screen)
    {
        (m_album, m_parent) = (album, screen);
        m_numberOfSets.Content = $"{album.numberOfSets}";
        m_goods.SetData(album.AlbumGoods ?? new(), showTooltip: true, fromClient: true, dontReduceSize: false);
        m_cover.Show(album);
        if (album.state is "A" or "R" or "I")
        {
            m_button.Node.Active = album.state == "I";
            m_completed.Node.Active = album.state != "I";
        }
        // The counts must match exactly: with the defaults, 8 sets give the medium colour, but 9
        // change nothing.
        if (album.numberOfSets == m_setCountEasy)
            SetColor(m_colorEasy);
        else if (album.numberOfSets == m_setCountMedium)
            SetColor(m_colorMedium);
        else if (album.numberOfSets == m_setCountHard)
            SetColor(m_colorHard);
    }

    public void Button_SelectAlbum()
    {
        if (m_parent.albumView.CheckForEndOfAlbum())
            return;
        // Set before the request goes out, and not set back here, even by SetData.
        m_button.Reacts = false;
        CardGamesCollectiblesController.Instance.TakeUpAlbum(m_album.id);
    }

    protected override void OnCreated() => m_button.Clicked += Button_SelectAlbum;

    /// <summary>
    /// The flag belongs to the shared controller, so an entry that starts clears it for the others
    /// too.
    /// </summary>
    protected override void OnStarted() => CardGamesCollectiblesController.Instance.ArchiveSelectionIdempotence = false;

    private void SetColor(SKColorF color)
    {
        m_background.Color = m_completed.Color = color;
        foreach (var glow in m_glows)
            glow.Color = color;
    }
}
