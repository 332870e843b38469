using System.Net.Sockets;
using System.Text.Json;
using Microsoft.AspNetCore.Connections.Features;
using Microsoft.AspNetCore.Http;

namespace LocalServer;

/// <summary>Faults that people and tests switch on, to see how the game takes them. Over the web: POST /switches with the new values; those left out go back to their first.</summary>
public sealed class Switches
{
    public const string Path = "/switches";

    private int droppedAnswers;

    /// <summary>Seconds that each answer waits.</summary>
    public double Delay { get; set; }

    /// <summary>Every request gets the status 503.</summary>
    public bool Refuse { get; set; }

    /// <summary>The line is cut in the middle of the answer.</summary>
    public bool CutOff { get; set; }

    /// <summary>The answers are no JSON.</summary>
    public bool Nonsense { get; set; }

    /// <summary>So many of the next commands are carried out, but their answers get lost.</summary>
    public int DroppedAnswers { get => droppedAnswers; set => droppedAnswers = value; }

    /// <summary>Every command fails with this number.</summary>
    public int ErrorNumber { get; set; }

    /// <summary>Nobody can log in; who is in can go on.</summary>
    public bool Maintenance { get; set; }

    /// <summary>Answers are packed for clients that take them so.</summary>
    public bool Gzip { get; set; } = true;

    internal bool TakeDroppedAnswer() => droppedAnswers > 0 && Interlocked.Decrement(ref droppedAnswers) >= 0;

    internal async Task Apply(HttpContext context, RequestDelegate next, HeldRequests held)
    {
        if (context.Request.Path == Path)
        {
            await Change(context);
            return;
        }
        if (Delay > 0)
            await held.Hold(context, TimeSpan.FromSeconds(Delay));
        if (Refuse)
        {
            context.Response.StatusCode = StatusCodes.Status503ServiceUnavailable;
        }
        else if (CutOff)
        {
            context.Response.ContentLength = 1000;
            await context.Response.WriteAsync("{\"");
            await context.Response.Body.FlushAsync();
            context.Abort();
        }
        else if (Nonsense)
        {
            await context.Response.WriteAsync("<html>Sign in to this network</html>");
        }
        else
        {
            await next(context);
        }
    }

    private async Task Change(HttpContext context)
    {
        if (context.Request.Method == HttpMethods.Post)
        {
            Switches asked;
            try
            {
                asked = await JsonSerializer.DeserializeAsync<Switches>(context.Request.Body, JsonSerializerOptions.Web, context.RequestAborted)
                    ?? throw new JsonException("Send an object.");
            }
            catch (JsonException e)
            {
                await CommandService.Refuse(context, $"The switches are not understood: {e.Message}");
                return;
            }
            (Delay, Refuse, CutOff, Nonsense) = (asked.Delay, asked.Refuse, asked.CutOff, asked.Nonsense);
            (DroppedAnswers, ErrorNumber, Maintenance, Gzip) = (asked.DroppedAnswers, asked.ErrorNumber, asked.Maintenance, asked.Gzip);
        }
        await context.Response.WriteAsJsonAsync(this);
    }
}
