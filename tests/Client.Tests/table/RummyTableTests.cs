using cardGames.models;
using rummy.models;
using static rummy.models.RummyGameState;

namespace Client.Tests.tables;

public class RummyTableTests
{
    private readonly RummyTable table = new(RummyTable.GIN_NUM_OF_PLAYERS);

    [Fact]
    public void Changes_of_state_raise_exit_then_enter()
    {
        var events = new List<string>();
        table.OnStateExit += state => events.Add($"exit {state}");
        table.OnStateEnter += state => events.Add($"enter {state}");

        Assert.Equal(["exit Initial", "enter PlayerTurnDiscard"], Set(PlayerTurnDiscard));
        Assert.Empty(Set(PlayerTurnDiscard));
        Assert.Equal(PlayerTurnDiscard, table.PrevState);
        Assert.Empty(Set(WaitingForAck));
        Assert.Empty(Set(WaitingForAck));
        Assert.Empty(Set(PlayerTurnDiscard));
        Assert.Empty(Set(WaitingForAck));
        Assert.Equal(["exit PlayerTurnDiscard", "enter OppoTurnDraw"], Set(OppoTurnDraw));
        Assert.Equal((PlayerTurnDiscard, false, true), (table.PrevState, table.IsPlayerTurn, table.IsOpponentTurn));

        string[] Set(RummyGameState state)
        {
            events.Clear();
            table.State = state;
            return [.. events];
        }
    }

    [Theory]
    [InlineData(0, 0, 1)]
    [InlineData(1, 1, 0)]
    public void The_client_sits_at_local_seat_0(int serverSeat, int local0, int local1)
    {
        table.Server_to_local_pos = serverSeat;
        Assert.Equal((local0, local1), (table.LocalToServerPos(0), table.LocalToServerPos(1)));
        Assert.Equal((local0, local1), (table.ServerToLocalPos(0), table.ServerToLocalPos(1)));
        Assert.Null(table.GetPlayer(2));
    }

    [Fact]
    public void Global_timers_start_alike_and_follow_the_server()
    {
        table.SetGlobalTimer(300);
        table.UpdateGlobalTimers([]);
        Assert.Equal([300, 300], table.GlobalTimers);
        table.UpdateGlobalTimers([120, 80]);
        table.SetGlobalTimer(-1);
        table.UpdateGlobalTimers([1, 1]);
        Assert.Equal([120, 80], table.GlobalTimers);
    }

    [Fact]
    public void Impossible_moves_change_nothing()
    {
        Assert.Throws<InvalidOperationException>(table.RemoveTopCardFromPile);
        Assert.Throws<ArgumentOutOfRangeException>(() => table.SetMaximumDeadwood(-1));
        table.SetMaximumDeadwood(0);
        Assert.Equal(0, table.MaximumDeadwood);

        var player = new RummyPlayer(table, 0, PlayerState.Connected, null);
        player.SetCards(new CardsList("2C3C"));
        Assert.Equal("Hand do not contain 4C", Assert.Throws<IllegalCardException>(() => player.DiscardCard(new Card("4C"))).Message);
        Assert.Throws<ArgumentException>(() => player.AssignMeldsIDs(["1"]));
        player.AddCardToHand(new Card("5C"), fromDeck: true);
        Assert.Equal("2C3C", player.Hand.ToString());
    }
}
