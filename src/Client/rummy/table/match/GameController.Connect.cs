using System.Globalization;
using cardGames.models;
using common;
using common.comm;
using Engine;
using rummy.comm;
using rummy.models;
using rummy.rules;
using rummy.views;

namespace rummy.controllers;

// The way to a table: the time in which the search can be cancelled, the socket, and the request for a seat.
public sealed partial class GameController
{
    private Engine.Timer? connectCancelTimer;

    /// <summary>Stands for the attempt whose socket is still connecting. The result of any other attempt is ignored.</summary>
    private object? connecting;

    /// <summary>The match in which the server has been asked for a seat; null once its table is on screen, or the player has given up.</summary>
    private IRummyMatch? soughtSeat;

    /// <summary>A voucher has paid for the table when the search began. The server takes it also if it has expired since.</summary>
    private bool paysByVoucher;

    /// <summary>True from a cancel until the next search.</summary>
    private bool isSearchCancelled;

    /// <summary>Seconds of game time in which a search can still be cancelled.</summary>
    public float cancelGraceTime { get; set; } = 2.1f;

    /// <summary>The computer opponents of this match; null until a command has stored them.</summary>
    public BotData? CachedBotData { get; set; }

    public bool CanPlayAgainAtTable => LobbyController.Instance.CanPlayInTable(Table.RummyMatch);

    /// <summary>Connects after the grace time; a player's first match connects at once.</summary>
    public void StartConnectToTableFlow(IRummyMatch rummyMatch, SearchingForPlayerPopup? searchingForPlayerPopup)
    {
        StopGraceTime();
        paysByVoucher = RummyVoucherController.Instance.GetVouchersByRummyMatch(rummyMatch) != null;
        if (Store.GetUser()!.IsNeverPlayedInThisApp())
        {
            ConnectToTable(rummyMatch);
            return;
        }
        isSearchCancelled = false;
        connectCancelTimer = Delay(cancelGraceTime, () =>
        {
            connectCancelTimer = null;
            if (searchingForPlayerPopup.IsAlive())
                searchingForPlayerPopup.DisableCancelButtonAndListenToSocket();
            ConnectToTable(rummyMatch);
        });
    }

    public void ConnectToTable(IRummyMatch rummyMatch)
    {
        ClearCachedBotData();
        ClearReconnectState();
        closingSocket?.Cancel();
        var attempt = connecting = new object();
        isSearchCancelled = false;
        Server.Connect(connected =>
        {
            if (connecting != attempt)
                return;
            connecting = null;
            if (connected)
                OnConnectToTable(rummyMatch);
            else
                OnConnectFailed();
        });
    }

    /// <summary>Ends the search, so that no request for a seat goes out, and closes its popup. A second cancel does nothing.</summary>
    public void CancelMatch()
    {
        if (isSearchCancelled)
            return;
        isSearchCancelled = true;
        const string TooLate = "somehow cancelling match making happened after cancelling period and ";
        if (connectCancelTimer is not { IsPending: true } && connecting == null)
            LoggerController.Error(TooLate + "connect to table command was apparently sent. INVESTIGATE!!!");
        if (Server.IsConnected && !IsLeaving)
            LoggerController.Error(TooLate + "socket was open. INVESTIGATE!!!");
        GoToLobby();
        LobbyController.Instance.EndTableClick();
        if (PopupManager.Instance.IsPopupShown)
            PopupManager.Instance.HidePopup();
    }

    public void ClearCachedBotData() => CachedBotData = null;

    /// <summary>The bots parameter of the request for a seat: one computer opponent, in case no person is found.</summary>
    public static CompositeParam GenerateBotData(Match match) =>
        CommandsBuilder.Instance.GenerateStoreBotsParam(GetBotPosition(), GenerateRandomBotsData(match), GenerateBotsLevels(match));

    public static List<string> GetBotPosition() => [MultiPlayerUtils.IntToTablePosLetter(0)];

    public static List<string> GenerateRandomBotsData(Match match) => MultiPlayerUtils.GenerateRandomBotData(match, 1).Avatars;

    /// <summary>Drawn apart from the level that dresses the avatar.</summary>
    public static List<int> GenerateBotsLevels(Match match) => [MultiPlayerUtils.GenerateBotLevel(match)];

    /// <summary>Takes the game type and the rules of a match.</summary>
    public void SetRules(IRummyMatch match)
    {
        currentGameType = match.GameType;
        RummyRules = currentGameType switch
        {
            GameType.Gin => new GinRulesController(sendPass: () => SendMove(Move.Pass)),
            GameType.Contract => new Rummy51RulesController(),
            GameType.Tessora => new TessoraRulesController(),
            _ => throw new ArgumentException("illegal/unhandled game type passed to table"),
        };
        RummyRules.SetVariant(match.Variant);
    }

    /// <summary>Makes the match the one that is played, for model, rules and screen.</summary>
    private void TakeMatch(RummySitAndGoMatch match)
    {
        Store.SetRummyMatch(match);
        Store.SetActiveMatch(new RummyActiveMatch(match));
        SetRules(match);
    }

    /// <summary>The timer is dropped too, because its action refers to the popup.</summary>
    private void StopGraceTime()
    {
        connectCancelTimer?.Cancel();
        connectCancelTimer = null;
    }

    private void OnConnectToTable(IRummyMatch rummyMatch)
    {
        LoggerController.Write("SHOWING CONNECTING TO TABLE POP UP");
        Store.LastTableID = rummyMatch.TableID.ToString(CultureInfo.InvariantCulture);
        if (rummyMatch.GetTableType() != TableType.SitAndGo)
        {
            LoggerController.Error("this is arena lol");
            return;
        }
        var match = (RummySitAndGoMatch)rummyMatch;
        var bots = GenerateBotData(match);
        Server.Send(CommandsBuilder.Instance.BuildConnectTableCommand(Store.GetUser()!.GetID(), Store.LoginToken ?? "", match.TableID, paysByVoucher, bots));
        soughtSeat = match;
        Singles.Find<SearchingForPlayerPopup>()?.LoadComputerOpponent(bots.GetComp(0));
        TakeMatch(match);
        // Only a rematch takes over the table of the match before.
        Store.SetTable(null);
    }

    private void OnConnectFailed()
    {
        GoToLobby();
        if (UnderFullMaintenance)
            PopupManager.Instance.ShowForceDisconnectedPopup(Command.Reason.SGD_FullMaintenance);
        else
            PopupManager.Instance.ShowMessagePopup("Cannot connect to server, please try in a few minutes", AddMode.ShowAndRemove);
    }
}
