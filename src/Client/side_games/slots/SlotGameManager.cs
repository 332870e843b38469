using common;
using common.models;
using Engine;
using static sideGames.SlotStructureClass;

namespace sideGames;

/// <summary>
/// A slot machine. Its server decides every symbol and every win; the machine turns its reels until both the server's answer and
/// the full speed are there, stops them on the answer's names, and shows what the lines have paid.
/// </summary>
[Element]
public sealed partial class SlotGameManager : Component
{
    private const float PauseBetweenReels = .35f;

    /// <summary>Stands for the middle name of a reel that stops between two symbols.</summary>
    internal const string Between = "Z";

    private Routine? AmountIncrementCor;
    private bool isAlreadyButtonDisable;

    /// <summary>The last reel has reached its full speed.</summary>
    private bool CheckBool1;

    /// <summary>The server has answered.</summary>
    private bool CheckBool2;

    private CoinBalance TempFinalBalance;
    private int TotalPayOut;
    private List<int> AllScoreLineScores = [];

    public GameEnum gameEnum;

    /// <summary>From the left.</summary>
    public List<SlotRealScript> AllReelClasses = [];

    /// <summary>The symbols' names. The first and the last are never drawn beside a result.</summary>
    public List<string> AllImagesName = [];

    /// <summary>The symbols' pictures, in the order of their names.</summary>
    public List<string> AllReelItemImages = [];

    public Template SlotItem = null!;

    /// <summary>Has a child for each line.</summary>
    public Node ScoreLinesParent = null!;
    public List<WinLineElements> WinLineSequense = [];
    public Text PaylineResultText = null!;
    public Text TotalResultText = null!;
    public Node TotalResultPicture = null!;

    /// <summary>Null on a machine without big wins.</summary>
    public Node? BigWinPanel;
    public Text? BigWinText;
    public SlotPayTable PayTablePanel = null!;
    public SlotLoadingCover LoadingCover = null!;
    public SpinButtonScript SpinButton = null!;
    public Button BackButton = null!;
    public SlotsFooterManager Footer = null!;

    /// <summary>Plays the reels' sound and that of a win.</summary>
    public SoundSource MainSource = null!;
    public SoundSource ButtonSource = null!;

    [Names(ContentKind.Cue)]
    public string WinSound = "";

    [Names(ContentKind.Cue)]
    public string SpinRunSound = "";

    [Names(ContentKind.Cue)]
    public string SpinEndSound = "";

    /// <summary>An index into the bets of <see cref="InitialisedData"/>.</summary>
    public int SelectedBetIndex { get; set; }

    public long MyCoinBalance { get; private set; }

    public bool AutoSpin { get; set; }

    /// <summary>Nobody can leave meanwhile.</summary>
    public bool IsSpinning
    {
        get;
        private set
        {
            field = value;
            BackButton.Reacts = !value;
        }
    }

    /// <summary>The machine plays on by itself, and the player pays nothing.</summary>
    public bool IsFreeSpinAvailable { get; private set; }

    /// <summary>Seconds between the stop of one reel and the next.</summary>
    public float DefaultWaitTime { get; set; } = PauseBetweenReels;

    /// <summary>Null until the server has told the bets.</summary>
    public InitThreeReelsSlot? InitialisedData { get; private set; }

    public SpinThreeReelsSlot? SpinData { get; private set; }

    /// <summary>The results of the reels, from the left.</summary>
    public List<RealValueClass> AnswerReelValues { get; } = [];

    public bool HasFiveReels => gameEnum != GameEnum.Slots_3;

    public bool CanRunSlots => !PayTablePanel.Node.Active && !PopupManager.Instance.IsPopupShown;

    /// <summary>The chosen bet, or 0 while there are none to choose.</summary>
    public int SelectedBet => InitialisedData?.bLt.ElementAtOrDefault(SelectedBetIndex) ?? 0;

    private SlotsAPIManager Server => Node.Get<SlotsAPIManager>()!;

    protected override void OnEnabled()
    {
        UpdateBalance += BalanceUpdated;
        UpdateVolume += ChangeVolume;
    }

    protected override void OnDisabled()
    {
        UpdateBalance -= BalanceUpdated;
        UpdateVolume -= ChangeVolume;
    }

    protected override void OnStarted()
    {
        foreach (var button in Node.AllBelow<Button>())
            button.Node.GetOrAdd<ButtonsOverViewRummy>().ClickDelay = 0;
        Host.Input.HandleBack(this, TakeBackKey);
        // The program runs on while it is minimised, and must not go on betting.
        var background = BackgroundController.Instance;
        background.OnGoingToBackground += StopAutoSpin;
        AtEnd(() => background.OnGoingToBackground -= StopAutoSpin);
        Initialise();
        Host.Raise(gameLoaded.Value);
    }

    public void OnSlotGameInit(InitThreeReelsSlot answer)
    {
        PaylineResultText.Content = "";
        foreach (var reel in AllReelClasses)
            reel.MakeItems();
        InitialisedData = answer;
        TakeBalance(new(answer.cBe, answer.cBNr, Host.Time.Real));
        SelectedBetIndex = Math.Clamp(answer.iTIx, 0, Math.Max(0, answer.bLt.Count - 1));
        Footer.SetValues();
        LoadingCover.Hide();
        Footer.SetAllButtons(true);
        SpinButton.SetButtonActive(true, AutoSpin);
        Host.Raise(gameInitialised.Value);
    }

    public void OnInitFailed(int reason)
    {
        LoadingCover.Hide();
        InitialisedData = null;
        SpinButton.SetButtonActive(true);
        ShowError(reason);
    }

    /// <summary>Closes the machine, unless it is spinning.</summary>
    public void OnBackButtonClick()
    {
        if (IsSpinning)
            return;
        Server.SettleUnansweredSpin();
        Host.Raise(gameClosed.Value);
        Node.Destroy();
    }

    /// <summary>Returns null for a name that the machine doesn't have.</summary>
    public string? SpriteByName(string SpriteName) => AllReelItemImages.ElementAtOrDefault(AllImagesName.IndexOf(SpriteName));

    public void PlayRunSound(bool TurnTo)
    {
        if (TurnTo)
            Play(MainSource, SpinRunSound, loop: true);
        else
            MainSource.Stop();
    }

    public void PlayWinSound() => Play(MainSource, WinSound, loop: false);

    public void PlayButtonSound() => ButtonSource.Play();

    public void ChangeVolume(float VolumeFloat)
    {
        foreach (var source in Node.AllBelow<SoundSource>())
            source.Volume = VolumeFloat;
    }

    /// <summary>The balance has changed in the game, such as by a purchase.</summary>
    public void BalanceUpdated(long NewBalance)
    {
        MyCoinBalance = NewBalance;
        // The player may have raised his bet since the last spin. One that fell during a spin would tell before the reels do that he has lost.
        if (!IsSpinning && SelectedBet > NewBalance)
            SetBetAfterSpin();
    }

    private void TakeBalance(CoinBalance balance)
    {
        MyCoinBalance = balance.Coins;
        // The game may know a newer one, and tells it then.
        TellBalance(balance);
    }

    private static void Play(SoundSource source, string cue, bool loop)
    {
        source.Stop();
        source.Cue = cue;
        source.Play(loop);
    }

    /// <summary>Asks the server for the bets, behind the cover.</summary>
    private void Initialise()
    {
        InitialisedData = null;
        LoadingCover.Show();
        Server.InitSlots3(ModularClass.Inst.AccessToken);
    }

    private bool TakeBackKey()
    {
        if (PopupManager.Instance.IsPopupShown)
            return false;
        if (PayTablePanel.Node.Active)
            PayTablePanel.Close();
        else
            OnBackButtonClick();
        return true;
    }

    public void StopAutoSpin()
    {
        if (!AutoSpin)
            return;
        AutoSpin = false;
        var isAtRest = !IsSpinning && !IsFreeSpinAvailable;
        SpinButton.SetButtonActive(isAtRest);
        if (isAtRest)
            Footer.SetAllButtons(true);
    }

    /// <summary>What a player reads when his server refuses or doesn't answer. It ends all counting and showing, but not the reels.</summary>
    private void ShowError(int reason)
    {
        MainSource.Stop();
        StopRoutines();
        CancelCalls();
        // The routine that would have hidden it has just ended.
        BigWinPanel?.Active = false;
        var text = reason switch
        {
            401 => "Session Time Out",
            800 or 801 => "Authentication Failed",
            900 => "Command Validation Error",
            1001 => "Insuficient Funds",
            5001 => "UnKnown Flow",
            5002 => "Re Login Required",
            _ => null,
        };
        PaylineResultText.Content = text ?? "Please check your Internet Connection";
        if (text != null)
            LoggerController.Write("Slot machine: " + text);
        if (reason == 401)
            Host.Raise(abortSlot.Value, true);
        else if (reason == 1001)
            RunOutOfCoins();
    }

    private void RunOutOfCoins()
    {
        AutoSpin = false;
        SpinButton.SetButtonActive(true);
        Footer.SetAllButtons(true);
        if (SelectedBet > 0)
            Host.Raise(insufficientBalance.Value, SelectedBet, MyCoinBalance);
    }
}
