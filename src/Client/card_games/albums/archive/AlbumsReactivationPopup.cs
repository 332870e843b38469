using cardGames;
using cardGames.views;
using common.collectibles;
using common.utils;
using Engine;

namespace common.views;

/// <summary>Offers earlier albums to whoever has finished the live one. It is a part of the album's screen.</summary>
[Element]
public sealed class AlbumsReactivationPopup : Component
{
    private const string Ended = "COLLECTION PERIOD HAS ENDED";

    private Routine? timerRoutine;

    /// <summary>The first albums on offer are shown.</summary>
    public AlbumReactivationItem[] m_albumItems = [];
    public Text m_timer = null!;

    public void Init(CollectiblesController controller, CollectiblesView screen)
    {
        var albums = controller.collectiblesModel.reactivationAlbums!;
        Node.Get<Animator>()!.SetTrigger("FadeIn");
        foreach (var (index, item) in m_albumItems.Index())
        {
            var album = albums.ElementAtOrDefault(index);
            item.Node.Active = album != null;
            if (album != null)
                item.SetData(album, screen);
        }
        timerRoutine?.Stop();
        var left = albums[0].endDate - DateUtils.UnixTimestamp();
        m_timer.Content = Ended;
        if (left > 0)
            timerRoutine = screen.Run(DateUtils.RunTimer72Format(TimeSpan.FromSeconds(left), m_timer, "Ends in: ", OfferEnds));

        void OfferEnds()
        {
            m_timer.Content = Ended;
            // An album that ends with the offer says so itself.
            if (screen.Model?.endDate > albums[0].endDate)
                CardGamesPopupManager.Instance.ShowAlbumsComingSoonPopup(AddMode.DontShowIfPopupShown, close_delegate: null, showArchiveButton: true);
        }
    }

    public void ClosePopup() => Node.Active = false;

    /// <summary>Called by the opening clip.</summary>
    public void PlayIntroSfx() => CardGamesSoundsController.Instance.ReactivationIntroSfx();

    protected override void OnDisabled() => Singles.Find<CardGamesSoundsController>()?.StopReactivationIntroSfx();
}
