using cardGames.comm;
using common.comm;

namespace rummy.comm;

public sealed class RummyCommManagerJava : CommManagerJava
{
    /// <summary>Tells the services that the player is here, and asks whether the match that was left still runs.</summary>
    /// <param name="reconnectData_GameId">Of the match that the login answer named; none when there was none.</param>
    /// <returns>None while a tester's request is under way.</returns>
    public RequestSignature? SendLoginRequest(string? reconnectData_GameId, ResponseDelegate? requestCompleted) =>
        BuildAdmin("hybrid", "login", requestCompleted, false, ("uId", UserId), ("aSId", AppId), ("gId", reconnectData_GameId ?? "")) is { } request
            ? Send(request with { IsQuiet = true }, shouldSendRequest: true)
            : null;

    /// <summary>For testers. Needs not wait for their other requests.</summary>
    public RequestSignature SetTotalGames(ResponseDelegate? resetGamesCompleted, int numberOfGames) =>
        Build("admin/", "setTotalGames", resetGamesCompleted, true, ("aSId", AppId), ("nGs", numberOfGames), ("uId", UserId));
}
