/*
 * Turns a tester's clicks into debug commands, which go through the inherited Send, so the popup
 * leaves before the command is sent. Scenes travel as numbers through SendScene, positions as text
 * through SendPosition. The preset buttons are made from CheatPresets.All when the popup starts,
 * and each keeps its index into that list.
 */
using Engine;
using rummy.controllers;

namespace rummy.views;

/// <summary>Lets a tester end a Contract or tile round, choose a scene, or lay out a position.</summary>
public sealed class Rummy51CheatMenuPopup : CheatPopup
{
    // The numbers of the scenes. Where a scene has two forms, the opponent's is the next number.
    private const int ContractMet = 1;
    private const int Hunt = 3;
    private const int TwoJokers = 5;
    private const int AceHighLow = 7;

    public TextField setCardsData = null!;
    public Template cheatPresetButton = null!;
    public Node cheatPresetsContainer = null!;

    public void OnCheatPresetButtonCLicked(int index) => SendPosition(CheatPresets.All[index].cheatData);

    /// <summary>
    /// A typed backslash and n become a real line break, and other line endings become the same
    /// one, as in the presets.
    /// </summary>
    public void SetUserCards() => SendPosition(setCardsData.Text.Replace(@"\n", "\n").ReplaceLineEndings("\n"));

    public void SendRoundCheatCommand(bool isWin) => Send(game => game.SendDebugRummy51Command(isWin));

    public void SendContractMetCommand(bool isPlayer) => SendScene(ContractMet, isPlayer);

    public void SendHuntCommand(bool isPlayer) => SendScene(Hunt, isPlayer);

    public void SendTwoJokerCommand(bool isPlayer) => SendScene(TwoJokers, isPlayer);

    public void SendAceHighLowSet() => SendScene(AceHighLow, isPlayer: true);

    public void HitTheWall() => SendScene(GameController.HitTheWallScene, isPlayer: true);

    protected override void OnStarted()
    {
        base.OnStarted();
        foreach (var (index, preset) in CheatPresets.All.Index())
        {
            var button = cheatPresetButton.Open<Button>(cheatPresetsContainer);
            button.Node.GetBelow<Text>()!.Content = preset.name;
            // The index belongs to this pass of the loop, so each button sends its own preset.
            button.Clicked += () => OnCheatPresetButtonCLicked(index);
        }
    }

    /// <summary>
    /// Hunt is 3 for the player and 4 for the opponent.
    /// </summary>
    private void SendScene(int scene, bool isPlayer) => Send(game => game.SendContractSetRoundCommand(isPlayer ? scene : scene + 1));

    private void SendPosition(string text) => Send(game => game.SendContractSetUserCardsCommand(text));
}
