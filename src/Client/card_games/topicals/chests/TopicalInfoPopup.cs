/*
 * Turns the pages of an event's rules and can replace the contents of the first two with pictures.
 * Both arrow handlers go through TurnTo, the one place that moves m_currentPage, so page, dot and
 * arrows change together. SetDynamicContent doesn't depend on the current page. Both ways of
 * closing end in Leave.
 */
using common;
using Engine;

namespace cardGames.views.popups;

/// <summary>The rules of an event, page by page. The first two pages can show pictures of the event's own.</summary>
public sealed class TopicalInfoPopup : PopupBase
{
    /// <summary>
    /// Starts at 0 without a call to TurnTo, so the template has to open on its first page.
    /// </summary>
    private int m_currentPage;

    public Node[] pages = null!;

    /// <summary>A dot for each page.</summary>
    public Picture[] pageIndications = null!;
    public Node btnLeft = null!;
    public Node btnRight = null!;
    public string selectedIndicator = "";
    public string unSelectedIndicator = "";
    public Node m_firstPlaceReplaceableContentHolder = null!;
    public Node m_SecondPlaceReplaceableContentHolder = null!;
    public Picture m_firstPageDynamicImage = null!;
    public Picture m_secondPageDynamicImage = null!;

    public void SetDynamicContent(string firstPageDynamicImage, string secondPageDynamicImage)
    {
        Replace(m_firstPlaceReplaceableContentHolder, m_firstPageDynamicImage, firstPageDynamicImage);
        Replace(m_SecondPlaceReplaceableContentHolder, m_secondPageDynamicImage, secondPageDynamicImage);

        static void Replace(Node own, Picture image, string picture)
        {
            own.Active = false;
            image.Art = picture;
            image.SetNativeSize();
            image.Node.Active = true;
        }
    }

    public void Button_NextPage() => TurnTo(m_currentPage + 1);

    public void Button_PreviousPage() => TurnTo(m_currentPage - 1);

    public void ClosePopup() => Leave();

    public override void CloseButtonClicked() => Leave();

    private void TurnTo(int page)
    {
        // A step past either end changes nothing: with 3 pages, going on from page 2 asks for 3
        // and returns.
        if (page < 0 || page >= pages.Length)
            return;
        // Must come before the index moves, while m_currentPage still names the page to hide.
        pages[m_currentPage].Active = false;
        pageIndications[m_currentPage].Art = unSelectedIndicator;
        m_currentPage = page;
        pages[page].Active = true;
        pageIndications[page].Art = selectedIndicator;
        btnLeft.Active = page > 0;
        btnRight.Active = page < pages.Length - 1;
    }
}
