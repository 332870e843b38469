using cardGames.models;
using cardGames.views;
using common;
using Engine;
using rummy.controllers;
using rummy.models;
using rummy.rules;
using rummy.views;
using static common.BaseAsyncSceneLoader;

namespace rummy;

/// <summary>The scenes of the game, by the names under which <see cref="Scenes.Load"/> finds them. The scene "Lobby" is the template LobbyScreen.xml.</summary>
public static class GameScenes
{
    public const string Loader = "Loader";
    public const string Lobby = "Lobby";
    public const string Transition = "Transition";
    public const string GinTable = "GinTable";
    public const string ContractTable = "ContractTable";
    public const string TessoraTable = "TessoraTable";

    private static readonly string[] All = [Loader, Lobby, GinTable, ContractTable, Transition, TessoraTable];

    public static int BuildIndexOf(string scene) => Array.IndexOf(All, scene);

    public static string TableOf(GameType? game) => game switch
    {
        GameType.Contract => ContractTable,
        GameType.Tessora => TessoraTable,
        _ => GinTable,
    };

    /// <summary>Null for the transition, and for scenes that are not the game's.</summary>
    public static ActiveScene? KindOf(string? scene) => scene switch
    {
        Loader => ActiveScene.Loader,
        Lobby => ActiveScene.Lobby,
        GinTable or ContractTable or TessoraTable => ActiveScene.Game,
        _ => null,
    };

    internal static SceneContent ContentOf(string scene) => SceneContent.From(root =>
    {
        var colors = KindOf(scene) == ActiveScene.Game ? TableColors(root.Host) : null;
        if (KindOf(scene) == ActiveScene.Game)
            TableGraphicsLoader.Instance.LoadCardsGraphics();
        var screen = root.Host.Templates.Find(scene + "Screen", colors).Open(root);
        // The template leaves the loader switched off, so that opening it for a look doesn't start the game.
        screen.Get<LoaderController>()?.Enabled = true;
        // A match ends in full motion, whereas nothing moves while its table is opened.
        if (KindOf(scene) == ActiveScene.Game)
            root.Host.Templates.Find(nameof(ModularEndGameOverlay), colors).Prepare(root.Host);
        if (scene == GinTable)
            root.Host.Templates.Find(nameof(KavrelsEndGameFTUE)).Prepare(root.Host);
        if (scene is ContractTable or TessoraTable)
            PrepareSearchForMelds(root.Host);
    });

    /// <summary>
    /// The search for melds counts with numbers of 128 bits, and .NET compiles such code only when it first runs. That would hold up the frame in which the
    /// first hand has been dealt, so another thread searches a sample hand before.
    /// </summary>
    private static void PrepareSearchForMelds(Host host) => host.Work.Run(() =>
        ContractRummyCalculator_OrderedHand.detectOrderedMeldsAddsSwitches(new CardsList("5H6H7H9S9C9D2CKD"), meldsOnTable: null, isDiscarding: true));

    /// <summary>The plates of a table and of its end screen take the colours of the felt. Null for the brand's own.</summary>
    internal static string? TableColors(Host host)
    {
        if (!TableGraphicsLoader.Instance.HasTablePicture || RummyModelManager.Instance.ActiveRummyMatch is not { OverideTableGraphic: "" } match)
            return null;
        var felt = TablePictures.ArtNameOf(TablePictures.KeyOf(match));
        return felt != null && host.Templates.Theme.VariantNames.Contains(felt) ? felt : null;
    }
}
