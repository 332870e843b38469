using System.Collections.Concurrent;
using System.Globalization;
using LocalServer;
using Microsoft.AspNetCore.Http;

namespace Gallery;

/// <summary>
/// Both ends of the web requests between a world's games and its server. The requests are real ones. Each carries a
/// ticket, by which a request that the server holds parks the job that sent it, so that virtual time can pass.
/// </summary>
internal sealed class WebWire(OrderedWork work) : HeldRequests(work.Clock)
{
    private const string TicketHeader = "Rig-Ticket";

    private readonly ConcurrentDictionary<string, Ticket> open = [];
    private int lastTicket;
    private int currentPort;
    private bool isServerStopped;

    /// <summary>The server's address as the games know it. It stays when the server starts again on another port.</summary>
    public Uri? Address { get; private set; }

    public void LeadTo(Server server)
    {
        var address = new Uri(server.Address);
        Address ??= address;
        currentPort = address.Port;
        isServerStopped = false;
    }

    public DelegatingHandler NewGameEnd() => new GameEnd(this);

    /// <summary>Cuts off the requests that the server holds, before it stops, and refuses all later ones.</summary>
    public void Cut()
    {
        isServerStopped = true;
        foreach (var ticket in open.Values.OrderBy(ticket => ticket.Number))
            work.Resume(ticket.Job, ticket.Cut);
        work.Settle();
    }

    public override async Task Hold(HttpContext context, TimeSpan duration)
    {
        if (duration == TimeSpan.Zero || !open.TryGetValue(context.Request.Headers[TicketHeader].ToString(), out var ticket))
        {
            await base.Hold(context, duration);
            return;
        }
        var over = new TaskCompletionSource<bool>(TaskCreationOptions.RunContinuationsAsynchronously);
        ticket.Held = over;
        using var timer = work.Clock.CreateTimer(_ => work.Resume(ticket.Job, () => over.TrySetResult(true)), null, duration, Timeout.InfiniteTimeSpan);
        ticket.Job.Park();
        if (await over.Task)
            return;
        context.Abort();
        throw new OperationCanceledException(context.RequestAborted);
    }

    private async Task<HttpResponseMessage> Send(HttpRequestMessage request, Func<CancellationToken, Task<HttpResponseMessage>> send, CancellationToken cancelled)
    {
        cancelled.ThrowIfCancellationRequested();
        if (request.RequestUri!.Port == Address!.Port)
            request.RequestUri = new UriBuilder(request.RequestUri) { Port = currentPort }.Uri;
        // The system may have given the port to the server of another test by now.
        if (isServerStopped && request.RequestUri.Port == currentPort)
            throw new HttpRequestException("The server is stopped.");
        var ticket = new Ticket(Interlocked.Increment(ref lastTicket), work.Current ?? throw new InvalidOperationException("A request was sent outside of Host.Work."));
        var key = ticket.Number.ToString(CultureInfo.InvariantCulture);
        request.Headers.Add(TicketHeader, key);
        open[key] = ticket;
        // A game cancels within its step. The request must not end then, on another thread, but in its turn after the step.
        using var registration = cancelled.Register(() => work.Resume(ticket.Job, ticket.Cut));
        try
        {
            var response = await send(ticket.GivenUp);
            await response.Content.LoadIntoBufferAsync(ticket.GivenUp);
            return response;
        }
        catch (Exception) when (cancelled.IsCancellationRequested)
        {
            throw new OperationCanceledException(cancelled);
        }
        catch (Exception) when (ticket.GivenUp.IsCancellationRequested)
        {
            throw new HttpRequestException("The server has cut the connection.");
        }
        finally
        {
            ticket.End();
            open.TryRemove(key, out _);
        }
    }

    private sealed record Ticket(int Number, OrderedWork.Job Job)
    {
        private readonly CancellationTokenSource giveUp = new();
        private volatile bool hasEnded;

        public CancellationToken GivenUp => giveUp.Token;

        /// <summary>Ends the server's wait: with true the request goes on, with false it is cut off.</summary>
        public TaskCompletionSource<bool>? Held { get; set; }

        public void End() => hasEnded = true;

        /// <summary>Ends the request on both sides. The game's side goes first: if it saw the server hang up, it might silently send again.</summary>
        /// <returns>False if the request has ended already; its job may be waiting for another one by now.</returns>
        public bool Cut()
        {
            if (hasEnded)
                return false;
            giveUp.Cancel();
            Held?.TrySetResult(false);
            return true;
        }
    }

    private sealed class GameEnd(WebWire wire) : DelegatingHandler
    {
        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken) =>
            wire.Send(request, giveUp => base.SendAsync(request, giveUp), cancellationToken);
    }
}
