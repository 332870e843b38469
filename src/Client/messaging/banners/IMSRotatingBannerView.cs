using System.Numerics;
using Engine;

namespace common.ims.views;

/// <summary>
/// A carousel of all banners at one location. It slides by itself and by a swipe, and a tap runs the action of the page under the pointer.
/// Its template must keep the pointer from the pages, or a swipe would run their actions too.
/// </summary>
[Element]
public sealed class IMSRotatingBannerView : Component, IPress, IClick, IHasCursor
{
    private const float SHIFT_OFFSET = 400;
    private const int INDICATION_POINT_SPACES = 25;
    private const float CLICK_TRESHOLD = 20;
    private const double SecondsPerPage = 3;
    private const double SecondsAfterReturn = .5;
    private const double SecondsBetweenTaps = 1;
    private const int Forwards = 1;

    private readonly List<IMSBannerView_v2> m_banners = [];
    private readonly List<Visual> m_indication_points = [];
    private Motion? slide;
    private Engine.Timer? tapLock;
    private bool m_clicked;
    private float mouse_x;

    /// <summary>The page that the player has pressed. Another one may have come by the time he lets go.</summary>
    private IMSBannerView_v2? pressed;
    private int m_currentPage;

    public string m_location_prefix = "";

    /// <summary>From the middle, downwards.</summary>
    public int m_IndicationPointsYOffset = 295;

    public double moveDuration = .3;
    public float shiftOffset = SHIFT_OFFSET;

    /// <summary>Holds the pages that are in no slot. It is active and out of sight, so that they load.</summary>
    public Node m_storageBanners = null!;

    /// <summary>The strip that slides, with its three slots.</summary>
    public Node m_activeBanners = null!;

    public Node m_prev = null!;
    public Node m_curr = null!;
    public Node m_next = null!;
    public Node m_indicationPoints_holder = null!;
    public Node m_default_banner = null!;
    public Template pageTemplate = null!;

    /// <summary>Its first child is what lights up.</summary>
    public Template pointTemplate = null!;

    /// <summary>Raised by a tap while the location has no banner.</summary>
    public event Action? DefaultBannerAction;

    /// <summary>Null while the default banner is shown, and if the page's content has destroyed it.</summary>
    public IMSBannerView_v2? CurrentBanner => PageIn(m_curr);

    private bool HasOtherPages => m_banners.Count > 0 && Neighbour(Forwards) != m_currentPage;

    Cursor IHasCursor.Cursor => Cursor.Hand;

    /// <summary>Builds all pages anew and starts at the first.</summary>
    public void InitBannersView()
    {
        ResetBannerViews();
        int[] places = [.. from banner in (IMSController.Instance.GetBannersIzoneListByLocation(m_location_prefix) ?? []).Index()
                           where !IMSBannerViewBase.HasEnded(banner.Item)
                           select banner.Index];
        var zones = places.Length;

        // The other page of two has to stand on both sides of the current one, so each exists twice.
        for (var page = 0; page < (zones == 2 ? 4 : zones); page++)
        {
            var banner = pageTemplate.Open<IMSBannerView_v2>(m_storageBanners);
            banner.IsRotatingBanner = true;
            banner.Index = places[page % zones];
            banner.Location = m_location_prefix;
            banner.Node.Name = $"Banner#_{page + 1}";

            // Pictures are loaded when they are first drawn, which would be in the middle of a slide.
            banner.OnBannerLoaded += _ => banner.Node.AllBelow<Picture>().Each(picture => picture.Load());

            // A page whose time is up empties itself, and must not be slid into view.
            banner.OnTimerExpired += _ => InitBannersView();
            m_banners.Add(banner);
        }
        m_default_banner.Active = zones == 0;
        if (zones == 0)
            return;
        BuildIndicationPoints(zones);
        SetBanners();
    }

    /// <param name="direction">1 brings the next page, -1 the one before.</param>
    public void StartAutoScroll(double delay, int direction)
    {
        StopSliding();
        slide = m_activeBanners.MoveXTo(-direction * shiftOffset, moveDuration, Ease.Circ.Out, delay).Then(() => OnMoveComplete(direction));
    }

    void IPress.OnPointerDown(PointerEvent e)
    {
        mouse_x = e.Position.X;

        // During a slide, the pointer may be on a page that isn't the current one yet.
        pressed = PageIn(new[] { m_prev, m_curr, m_next }.MinBy(slot => Math.Abs(slot.Middle.X - mouse_x))!);
    }

    void IPress.OnPointerUp(PointerEvent e)
    {
        if (IsSwipe(e) && HasOtherPages)
            StartAutoScroll(0, -Math.Sign(e.Position.X - mouse_x));
    }

    void IClick.OnPointerClick(PointerEvent e)
    {
        if (!IsSwipe(e))
            Tap();
    }

    protected override void OnStarted()
    {
        InitBannersView();
        var messages = IMSController.Instance;
        messages.IMSEventDataChanged += InitBannersView;
        AtEnd(() => messages.IMSEventDataChanged -= InitBannersView);
    }

    protected override void OnEnabled()
    {
        tapLock?.Cancel();
        m_clicked = false;
        if (HasOtherPages)
            StartAutoScroll(SecondsAfterReturn, Forwards);
    }

    protected override void OnDisabled() => StopSliding();

    /// <summary>The old pages last until the end of the step. So the new ones find their bundles still loaded, and nothing flickers.</summary>
    private void ResetBannerViews()
    {
        StopSliding();
        m_currentPage = 0;
        m_banners.Clear();
        m_indication_points.Clear();
        foreach (var old in new[] { m_storageBanners, m_prev, m_curr, m_next, m_indicationPoints_holder }.SelectMany(holder => holder.Children).ToList())
        {
            old.Active = false;
            old.Destroy();
        }
    }

    private void BuildIndicationPoints(int count)
    {
        for (var index = 0; index < count; index++)
        {
            var point = pointTemplate.Open(m_indicationPoints_holder);
            point.Name = $"Point#_{index}";
            point.X = INDICATION_POINT_SPACES * index;
            point.Scale = new(.5f);
            m_indication_points.Add(point.Children[0].Visual!);
        }
        m_indicationPoints_holder.Position = new(-(INDICATION_POINT_SPACES * (count - 1) / 2), m_IndicationPointsYOffset);
    }

    private void SetBanners()
    {
        foreach (var (index, point) in m_indication_points.Index())
            point.Enabled = index == m_currentPage % m_indication_points.Count;
        m_activeBanners.Position = Vector2.Zero;
        for (var page = 0; page < m_banners.Count; page++)
            SetDragPanel(page, m_storageBanners);
        SetDragPanel(m_currentPage, m_curr);
        if (!HasOtherPages)
            return;
        SetDragPanel(Neighbour(Forwards), m_next);
        SetDragPanel(Neighbour(-Forwards), m_prev);
        StartAutoScroll(SecondsPerPage, Forwards);
    }

    private IMSBannerView_v2? PageIn(Node slot) => m_banners.Find(page => page.IsAlive() && page.Node.Parent == slot);

    private void SetDragPanel(int pageIndex, Node slot)
    {
        if (m_banners[pageIndex].IsAlive())
            slot.Attach(m_banners[pageIndex].Node);
    }

    /// <summary>A page that has hidden itself, as that of a quest that is over, is passed by.</summary>
    private int Neighbour(int direction)
    {
        var page = m_currentPage;
        do
            page = (page + direction + m_banners.Count) % m_banners.Count;
        while (page != m_currentPage && m_banners[page].IsAlive() && !m_banners[page].Node.Active);
        return page;
    }

    private void OnMoveComplete(int direction)
    {
        m_currentPage = Neighbour(direction);
        SetBanners();
    }

    private bool IsSwipe(PointerEvent e) => Math.Abs(e.Position.X - mouse_x) >= CLICK_TRESHOLD;

    private void StopSliding() => slide?.Cancel();

    private void Tap()
    {
        if (m_clicked)
            return;
        m_clicked = true;
        tapLock = Delay(SecondsBetweenTaps, () => m_clicked = false);
        if (m_banners.Count == 0)
            Host.Raise(DefaultBannerAction);
        else if (pressed.IsAlive() && pressed.Model is { } zone)
            IMSController.Instance.ExecuteAction(zone);
    }
}
