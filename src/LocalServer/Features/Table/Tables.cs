namespace LocalServer;

/// <summary>The door of the game port: answers the echo, and checks who asks for a seat.</summary>
public sealed class Tables : Feature
{
    private const int GameNotFound = 1;

    public override void Map(SocketHandlers socket)
    {
        socket.On("XX", (peer, echo) => peer.Send(echo));
        socket.On("C1", AskForSeat);
    }

    /// <summary>Sets the peer's player if the token is that player's latest one. Otherwise answers with E5.</summary>
    /// <returns>False if the message must not be carried out.</returns>
    public bool Identify(Peer peer, int playerId, string token)
    {
        if (Get<Accounts>().FindLogin(token) is { IsReplaced: false } login && login.Player.Id == playerId)
        {
            peer.Player = login.Player;
            return true;
        }
        peer.Refuse(new("E5"));
        return false;
    }

    private void AskForSeat(Peer peer, SocketMessage request)
    {
        // The server deals no matches yet.
        if (Identify(peer, request.Int(0), request.Text(1)))
            peer.Send(new("C1", GameNotFound));
    }
}
