using cardGames.models;
using common;
using common.comm;
using common.ims.model;
using Engine;
using rummy.controllers;

namespace cardGames;

/// <summary>Opens the popups that every card game has. The entry points of a feature's popups stand in that feature's folder.</summary>
public abstract partial class CardGamesPopupManager : PopupManager
{
    /// <summary>What is loaded within this time closes its progress again before anybody has seen it, so it isn't heard either.</summary>
    private const double SecondsUntilSeen = .25;

    private const double SecondsOfSignFade = .15;

    /// <summary>Within this time comes what an answer opens. It darkens the screen again, and in between all would flash up.</summary>
    private const double SecondsUntilSignFades = .1;

    private Node? m_questionOverPopupsInstance;
    private Engine.Timer? progressSound;

    /// <summary>For whom the waiting sign stands, and when it ends for him at the latest.</summary>
    private readonly Dictionary<object, Engine.Timer?> waits = [];

    private Tween? signFade;
    private bool hasSoundedOpen;

    /// <summary>Questions that lie above all popups.</summary>
    public Node m_over_popups = null!;
    public Node m_waiting_indication = null!;
    public ErrorMessagePopup m_error_message = null!;

    public static new CardGamesPopupManager Instance => Singles.Get<CardGamesPopupManager>();

    /// <summary>From a question over popups until it is hidden, whatever its buttons do.</summary>
    public bool IsQuestionPopupOn { get; private set; }

    private static ModelManager Store => ModelManager.Instance;

    private static User? Player => Store.GetUser();

    protected override void OnCreated()
    {
        base.OnCreated();
        RevertCoinBox();
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        OnPopupShown += PlayPopupSound;
        OnPopupShown += _ =>
        {
            // The popup darkens the screen as slowly as the sign lights it up.
            if (signFade is { IsRunning: true } && !IsWaitingIndicationOn())
                FadeSignAway(delay: 0);
            PlaceWaitingSign();
        };
        ReadBundleLists();
    }

    public override void ShowQuestionPopup(AddMode addMode, string? title, string question, string yes_title, string no_title, Action? yes_action, Action? no_action) =>
        ShowQuestionPopup2(addMode, title, question, yes_title, no_title, yes_action, no_action);

    public QuestionPopup ShowQuestionPopup2(AddMode addMode, string? title, string question, string yes_title, string no_title, Action? yes_action, Action? no_action)
    {
        var popup = Open<QuestionPopup>();
        popup.SetTexts(title, question, yes_title, no_title);
        (popup.Yes_action, popup.No_action) = (yes_action, no_action);
        AddPopup(popup.Node, addMode);
        return popup;
    }

    /// <summary>For a prize that can be claimed again. After a new login nothing is said.</summary>
    public void ShowClaimFailure(NoAnswer? reason)
    {
        if (reason != NoAnswer.SessionOver)
            PopupTiming.Instance.ShowAnswer(() => ShowGenericPopup(
                AddMode.ShowAndKeep, "Whoops", "Something went wrong.\n Please try again.",
                subTitleText: null, regularButtonText: null, regularAction: null, ctaBtnText: "OK", ctaAction: null, quitBtnText: null, quitAction: null));
    }

    /// <summary>For a popup that claims a prize: if no answer comes, the player is told, and can claim it again.</summary>
    /// <param name="unlock">Isn't called if he has left the popup.</param>
    public Action<NoAnswer> OfferAgain(PopupBase popup, Action unlock) => reason =>
    {
        if (!popup.IsAlive())
            return;
        unlock();
        ShowClaimFailure(reason);
    };

    public override GenericMessagePopup ShowGenericPopup(
        AddMode addMode, string? title, string messageText, string? subTitleText,
        string? regularButtonText, Action? regularAction, string? ctaBtnText, Action? ctaAction, string? quitBtnText, Action? quitAction)
    {
        var popup = Open<GenericMessagePopup>();
        (popup.CTA_Action, popup.Quit_Action, popup.Regular_Action) = (ctaAction, quitAction, regularAction);
        popup.SetTexts(title, messageText, regularButtonText, subTitleText, ctaBtnText, quitBtnText);
        AddPopup(popup.Node, addMode);
        return popup;
    }

    public override void ShowQuestionOverPopups(string? title, string question, string yes_title, string no_title, Action? yes_action, Action? no_action, int sortingLayer)
    {
        var popup = OpenOverPopups<QuestionPopup>(sortingLayer);
        popup.SetTexts(title, question, yes_title, no_title);
        (popup.Yes_action, popup.No_action) = (yes_action, no_action);
    }

    public override void ShowQuestionWithGoodsOverPopups(
        string? title, string question, string yes_title, string no_title, Action? yes_action, Action? no_action, IMSGoodsList goods, int sortingLayer)
    {
        var popup = OpenOverPopups<QuestionWithGoodsPopup>(sortingLayer);
        popup.SetGoods(goods, title, question, yes_title, no_title);
        (popup.Yes_action, popup.No_action) = (yes_action, no_action);
    }

    public override void HideQuestionOverPopups()
    {
        IsQuestionPopupOn = false;
        m_over_popups.Active = false;
        m_questionOverPopupsInstance?.Destroy();
        m_questionOverPopupsInstance = null;
    }

    public override void ShowWaitingIndication(object owner, bool show, float autoHideDelay = 0)
    {
        if (waits.Remove(owner, out var end))
            end?.Cancel();
        if (show)
            waits[owner] = autoHideDelay > 0 ? Delay(autoHideDelay, () => ShowWaitingIndication(owner, false)) : null;
        UpdateWaitingSign();
        PlaceWaitingSign();
    }

    /// <summary>Shows the waiting sign until an answer has come.</summary>
    /// <param name="longest">The seconds after which the player can go on in any case.</param>
    /// <param name="before">The seconds without a sign, for answers that mostly come at once. It would only flash.</param>
    /// <returns>Ends the wait; to be called with the answer, or when nobody waits any more.</returns>
    public Action AwaitAnswer(double longest, double before = 0)
    {
        var answer = new object();
        var beginning = before > 0 ? Delay(before, Begin) : null;
        if (beginning == null)
            Begin();
        return End;

        void Begin() => ShowWaitingIndication(answer, true, (float)longest);

        void End()
        {
            beginning?.Cancel();
            if (waits.ContainsKey(answer) && this.IsAlive())
                ShowWaitingIndication(answer, false);
        }
    }

    /// <summary>For a new scene or session. Not every request hears that its session is over.</summary>
    public void EndWaits()
    {
        foreach (var owner in waits.Keys.ToList())
            ShowWaitingIndication(owner, false);
    }

    /// <summary>Takes what belongs to the scene off this layer at once. No closed callback runs: the flows behind the popups end with their scene.</summary>
    public void EndScene()
    {
        HideQuestionOverPopups();
        // What is still on its way would open in the next scene. A new deck stays owed to the player, and is loaded again when he is free.
        Node.Get<AlbumLoad>()?.DestroyNow();
        newDeckLoad?.Stop();
        EndWaits();
        // The change of scene has covered what ends with it, so nobody sees that close.
        hasSoundedOpen &= GetOpenPopup is { OutlastsScene: true };
        if (ActivePopupCount > 0)
            RemovePopupsExcept(popup => popup.OutlastsScene);
    }

    public bool IsWaitingIndicationOn() => waits.Count > 0;

    public LoadingAssetPopup ShowLoadingAssetPopup(string? image_url, Action? popup_shown, PopupClosedDelegate? close_delegate, Action? cancel_delegate) =>
        ShowLoading(image_url, null, popup_shown, close_delegate, cancel_delegate);

    public LoadingAssetPopup ShowLoadingMultiAssetPopup(string image_url, int numOfAssets, Action? popup_shown, PopupClosedDelegate? close_delegate, Action? cancel_delegate) =>
        ShowLoading(image_url, numOfAssets, popup_shown, close_delegate, cancel_delegate);

    /// <summary>A popup that is closing is reported again if another one comes meanwhile, but sounds only once.</summary>
    private void PlayPopupSound(bool isShown)
    {
        progressSound?.Cancel();
        if (isShown && GetOpenPopup is not LoadingAssetPopup)
        {
            PlayOpeningSound();
            return;
        }
        if (isShown)
            progressSound = Delay(SecondsUntilSeen, PlayOpeningSound, Clock.Real);
        else if (hasSoundedOpen)
            CardGamesSoundsController.Instance.PopupSound(open: false);
        hasSoundedOpen = false;
    }

    private void PlayOpeningSound()
    {
        hasSoundedOpen = true;
        var sounds = CardGamesSoundsController.Instance;
        if (GetOpenPopup is not { openingSound: { } own } popup)
        {
            sounds.PopupSound(open: true);
            return;
        }
        if (own != "")
            sounds.PlayClip(own);
        popup.openingSound = null;
    }

    /// <summary>Whoever waits no more can go on at once, though the sign is still fading.</summary>
    private void UpdateWaitingSign()
    {
        var sign = m_waiting_indication.Get<Group>()!;
        var isOn = IsWaitingIndicationOn();
        sign.Blocks = isOn;
        var wasFading = signFade is { IsRunning: true };
        signFade?.Cancel();
        if (!m_waiting_indication.Active || sign.Opacity == 0)
        {
            // Most waits end before their sign is seen.
            m_waiting_indication.Active = isOn;
        }
        else if (!isOn)
        {
            m_waiting_indication.Get<Animator>()!.Cancel();
            FadeSignAway(SecondsUntilSignFades);
        }
        else if (wasFading)
        {
            signFade = sign.FadeTo(1, SecondsOfSignFade);
        }
    }

    private void FadeSignAway(double delay)
    {
        signFade?.Cancel();
        signFade = m_waiting_indication.Get<Group>()!.FadeTo(0, SecondsOfSignFade, delay: delay).Then(() => m_waiting_indication.Active = false);
    }

    /// <summary>Below a notice: what the sign waits for may be just what the notice asks for, such as sending a request again.</summary>
    private void PlaceWaitingSign() =>
        m_waiting_indication.GetOrAdd<Canvas>().Order = IsPopupShown && m_stack.Order >= Depths.Notice ? m_stack.Order - 1 : Depths.Waiting;

    /// <summary>For popups that announce albums, quests and the like. Runs the closed callback in place of the popup, so that a chain of popups goes on.</summary>
    /// <returns>True if the popup is to be left out.</returns>
    protected static bool SkipWhileMetaIsBlocked(PopupClosedDelegate? close_delegate)
    {
        if (!Store.IsBlockMeta())
            return false;
        close_delegate?.Invoke();
        return true;
    }

    private LoadingAssetPopup ShowLoading(string? image_url, int? numOfAssets, Action? popup_shown, PopupClosedDelegate? close_delegate, Action? cancel_delegate)
    {
        var popup = Open<LoadingAssetPopup>();
        if (numOfAssets is { } count)
            popup.InitMultiAssetsProgress(count);
        (popup.OnPopupShown, popup.Cancel_delegate, popup.Image_url) = (popup_shown, cancel_delegate, image_url);
        AddPopup(popup.Node, AddMode.ShowAndRemove, close_delegate);
        return popup;
    }

    private T OpenOverPopups<T>(int sortingLayer) where T : AnswerPopup
    {
        HideQuestionOverPopups();
        m_over_popups.Active = IsQuestionPopupOn = true;
        m_over_popups.GetOrAdd<Canvas>().Order = Math.Max(sortingLayer, m_stack.Order + 1);
        var popup = Host.Templates.Open<T>(m_over_popups);
        popup.IsOverPopups = true;
        CardGamesSoundsController.Instance.PopupSound(open: true);
        // The back key means none of the answers, and the popup below must not take it.
        Host.Input.HandleBack(popup, () =>
        {
            CardGamesSoundsController.Instance.PopupSound(open: false);
            HideQuestionOverPopups();
            return true;
        });
        m_questionOverPopupsInstance = popup.Node;
        return popup;
    }
}
