using System.Text.Json;
using common;
using Engine;
using static sideGames.SlotStructureClass;

namespace sideGames;

/// <summary>
/// Sends a machine's two requests, and hands each answer to the machine on the same node, exactly once. Only the question for the balance,
/// after a spin whose answer was lost, is sent again by itself.
/// </summary>
[Element]
public sealed class SlotsAPIManager : Component
{
    private const int ThreeReelsId = 1;
    private const int OtherMachinesId = 7;

    private static readonly TimeSpan LongestWait = TimeSpan.FromSeconds(10);

    private static readonly JsonSerializerOptions strict = new() { RespectNullableAnnotations = true };

    private string AccessToken = "";

    /// <summary>A spin without an answer. The server may have booked it, and knows it by the number: the next press of the same bet shows its result.</summary>
    private (int Bet, long Number)? unansweredSpin;

    private SlotGameManager Machine => Node.Get<SlotGameManager>()!;

    private bool HasThreeReels => Machine.gameEnum == GameEnum.Slots_3;

    public async void InitSlots3(string accessToken)
    {
        AccessToken = accessToken;
        var machine = Machine;
        var (data, reason) = await AskForBets(this, HasThreeReels);
        if (!this.IsAlive())
            return;
        if (data is { eNr: 0 })
            machine.OnSlotGameInit(data);
        else
            machine.OnInitFailed(data?.eNr ?? reason);
    }

    /// <summary>
    /// For a machine that closes. If the server has booked a spin without an answer, only it knows what the player has left, so it is asked until it
    /// answers. The next lobby and the next login bring the balance by themselves.
    /// </summary>
    public async void SettleUnansweredSpin()
    {
        var module = SideGamesMain.Instance;
        if (unansweredSpin == null || module.Slot_target is not { } lobby)
            return;
        var hasThreeReels = HasThreeReels;
        for (var failures = 0; lobby.IsAlive() && AccessToken == ModularClass.Inst.AccessToken; failures++)
        {
            await module.Until(Wait.Seconds(GrowingPause.After(failures), Clock.Real));
            var (data, _) = await AskForBets(module, hasThreeReels);
            // A machine that has been opened since may be spinning, and this balance would tell its win before the reels do.
            if (data is not { eNr: 0 } || module.IsMachineOpen)
                continue;
            if (lobby.IsAlive() && AccessToken == ModularClass.Inst.AccessToken)
                SlotGameManager.TellBalance(new(data.cBe, data.cBNr, module.Host.Time.Real));
            return;
        }
    }

    public async void SpinSlots(int betAmount)
    {
        var machine = Machine;
        var spin = unansweredSpin?.Bet == betAmount ? unansweredSpin.Value : (Bet: betAmount, Number: Host.Random.NextInt64(1, long.MaxValue));
        unansweredSpin = spin;
        var address = HasThreeReels ? APIDomains.SpinThreeSlotLink : APIDomains.SpinFiveSlotLink;
        var (answer, reason) = await Post<SpinThreeReelsSlotClass>($"{address}?claim={spin.Number}", new tBtClass(betAmount), this);
        if (!this.IsAlive())
            return;
        if (answer != null)
            unansweredSpin = null;
        var data = HasThreeReels ? answer?.spinThreeReelsSlot : answer?.spinFiveReelsSlot;
        if (data is not { eNr: 0 })
            machine.OnSlotSpinFailed(data?.eNr ?? reason);
        else if (!machine.CanShow(data))
            machine.OnSlotSpinFailed(reason);
        else
            machine.TakeSpin(betAmount, data);
    }

    private async Task<(InitThreeReelsSlot? Data, int Status)> AskForBets(Component owner, bool hasThreeReels)
    {
        var body = new SmidClass(hasThreeReels ? ThreeReelsId : OtherMachinesId);
        var link = hasThreeReels ? APIDomains.InititialiseThreeSlotLink : APIDomains.InititialiseFiveSlotLink;
        var (answer, status) = await Post<InitThreeReelsSlotClass>(link, body, owner);
        return (answer?.initThreeReelsSlot ?? answer?.initFiveReelsSlot, status);
    }

    /// <param name="owner">Without it nobody waits for the answer any more.</param>
    /// <returns>The answer, or null with the HTTP status: 0 if there is no answer or none that can be read.</returns>
    private async Task<(T? Answer, int Status)> Post<T>(string address, object body, Component owner) where T : class
    {
        var json = JsonSerializer.Serialize(body);
        LoggerController.Write($"Slot request to {address}: {json}", LoggerController.Module.Comm);
        var message = new WebMessage(address)
        {
            Headers = { ["Auth-Token"] = AccessToken },
            Body = WebBody.Json(json),
            TimeOut = LongestWait,
        };
        var answer = await owner.Host.Web.Send(message).For(owner);
        if (!answer.Succeeded)
        {
            LoggerController.Write("Error " + answer.Error, LoggerController.Module.Comm);
            return (null, answer.Status);
        }
        LoggerController.Write("Slot answer: " + answer.Text, LoggerController.Module.Comm);
        try
        {
            return (JsonSerializer.Deserialize<T>(answer.Text, strict), 0);
        }
        catch (JsonException e)
        {
            LoggerController.Write($"The slot server's answer can't be read: {e.Message}", LoggerController.Module.Comm);
            return (null, 0);
        }
    }
}
