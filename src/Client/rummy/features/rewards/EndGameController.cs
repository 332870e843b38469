using common;
using Engine;

namespace rummy.controllers;

/// <summary>Leads through the end of a match, and collects the answers to a rematch.</summary>
public class EndGameController : Component
{
    public static EndGameController Instance => Singles.Get<EndGameController>();

    public void InitAnswerContainer(int numberOfPlayers) => NotBuilt.Yet();

    protected override void OnCreated() => Singles.First(this);
}
