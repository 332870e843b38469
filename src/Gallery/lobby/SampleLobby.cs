using common;
using Engine;
using LocalServer;
using rummy.comm;
using rummy.models;
using rummy.views;

namespace Gallery;

/// <summary>The real lobby without a login, for scenes that show something above it.</summary>
public static class SampleLobby
{
    public static Node Open(Stage stage) => Open(stage.Root);

    /// <summary>Puts the server's rooms and a player of level 16 into the store, and opens the lobby on them.</summary>
    public static Node Open(Node parent)
    {
        var store = RummyModelManager.Instance;
        var brand = Enum.Parse<Brand>(MultiAppManager.GetApp().ToString());
        store.Worlds = [.. RummyCommManager.Instance.GetRummyModelParser().ParseLobbyRooms(Rooms.Describe(brand))];
        store.InitialWorldId = "4";
        AddPlayer();
        return OpenOnStore(parent);
    }

    /// <summary>Opens the lobby on what the store holds.</summary>
    public static Node OpenOnStore(Node parent)
    {
        var lobby = parent.Host.Templates.Open("Lobby", parent);
        lobby.GetBelow<LobbyMainPanelView>()!.PopulateRooms();
        lobby.GetBelow<LobbyHeaderView>()!.RefreshHeaderBalance();
        lobby.GetBelow<LobbyLeftPanelView>()!.UpdateBonusView();
        SampleFooter.Refresh(lobby);
        return lobby;
    }

    public static RummyUser AddPlayer()
    {
        var player = new RummyUser();
        player.SetID(1);
        player.SetLevel(16, total_xp_in_level: 1_600, xp_in_level: 992, updateView: false);
        player.SetCoins(212_480);
        player.SetMAvatar(SampleAvatars.Anouk);
        RummyModelManager.Instance.SetUser(player);
        return player;
    }
}
