/*
 * Sends one command through a VelmoraRestClient and traces, in seconds since sending, which
 * callbacks, delegate and result tell of the outcome. Send clears the trace, adds the step's fault
 * to the local server if there is one, and then waits for the answer. All requests share the
 * client, the trace, the start time and the count of open requests, which tells the stage when it
 * is complete.
 */
using System.Text.Json.Nodes;
using Engine;
using LocalServer;
using rummy.comm;
using Velmora.Bits.VelmoraRestNetworking;

namespace Gallery.framework;

/// <summary>Sends the command "ims" through the framework's client, and shows who hears of each outcome.</summary>
public sealed class FrameworkRequestsScene : GalleryScene
{
    private const string Command = "ims";

    public override string Player => "newcomer";

    public override void Build(Stage stage)
    {
        var page = stage.Open("RequestTrace");
        var trace = new TraceLines(page.Find("Lines")!.Get<Text>()!, mostLines: 7);
        var sentAt = 0.0;
        void Note(string what) => trace.Add($"{stage.Host.Time.Real - sentAt:0.0} s   {what}");

        var client = new VelmoraRestClient(platform.Platform.Current.Servers.Web + "/api")
        {
            DuplicateLoginCallback = () => Note("Callback: logged in elsewhere"),
            BannedUserCallback = () => Note("Callback: banned"),
            MaintainanceProcedureCallback = () => Note("Callback: maintenance"),
            SlowConnectionCallback = isSlow => Note(isSlow ? "Callback: the connection is slow" : "Callback: the connection is not slow"),
            ConnectionTimeoutCallback = command => Note($"Callback: '{command}' has timed out"),
        };
        // Shorter than usual, so that nobody has to watch for half a minute.
        client.SetSlowConnectionThreshold(2);
        // The slow answer takes 4 seconds, so it passes the threshold of 2 and still arrives
        // before these 6; a silent server runs into them.
        client.SetTimeout(6);
        // The token is static, so it isn't tied to this client; it is taken from the login that
        // the game already has.
        VelmoraRestClient.LoginToken = RummyCommManager.Instance.LoginToken;
        page.Find("Cancel")!.Get<Button>()!.Clicked += client.CancelSendRequest;

        var open = 0;
        stage.IsComplete = () => open == 0;
        void Step(string name, Fault? fault = null, bool isSigned = true) => stage.Step(name, () => Send(name, fault, isSigned));
        Step("Signed");
        Step("Unsigned", isSigned: false);
        // With times: 1 the fault is meant for a single request, so that the next step can start
        // without it.
        foreach (var number in (int[])[704, 801, 802, 803, 5002, 10101])
            Step($"Error {number}", Fault.Error(Target.Command(Command), number, times: 1));
        Step("A slow answer", Fault.Delay(Target.Command(Command), 4, times: 1));
        Step("A time-out", Fault.Silence(Target.Command(Command), times: 1));
        stage.Step("Cancelled after a second", () =>
        {
            // Send returns at its first wait, so the cancelling below is set up while the request
            // is open and comes well before the time-out.
            Send("Cancelled after a second", Fault.Silence(Target.Command(Command), times: 1), isSigned: true);
            page.GetBelow<Button>()!.Delay(1, client.CancelSendRequest);
        });
        Send("Signed", null, isSigned: true);

        async void Send(string name, Fault? fault, bool isSigned)
        {
            page.Find("Heading")!.Get<Text>()!.Content = name;
            trace.Clear();
            // Set before the first Note, which subtracts it, so each trace begins near 0.0 s.
            sentAt = stage.Host.Time.Real;
            if (fault != null)
                stage.Game.World.Backend.Faults.Add(fault);
            open++;
            Note($"Sent: '{Command}'");
            // The outcome can be heard twice, from the delegate and from the awaited result; the
            // trace shows both in the order in which they come.
            var result = await client.SendRequest(Command, new JsonObject { ["eId"] = "25" }, (success, node) => Note($"Delegate: {Describe(success, node)}"), isSigned);
            Note(result == null ? "Result: null" : $"Result: {Describe(result.Success, result.JsonNode)}");
            open--;
        }
    }

    private static string Describe(bool success, JsonNode? node) => $"{(success ? "success" : "failure")}, {node?.ToJsonString() ?? "no node"}";
}
