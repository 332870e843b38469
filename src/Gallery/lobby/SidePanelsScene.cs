/*
 * Checks several side panels on one page, each fed with data made by hand. Events and badges are
 * paired with their samples by position. In the right column each slot gets a plate with its own
 * name, so the picture shows which slots the priority rule leaves visible.
 */
using common;
using Engine;
using rummy.models;
using rummy.views;

namespace Gallery.lobby;

/// <summary>The left control panel, the timed event's list lines, the quest's badges, and the right column with its rule of priority.</summary>
public sealed class SidePanelsScene : GalleryScene
{
    public override void Build(Stage stage)
    {
        var page = stage.Open("SidePanels");
        RummyTopicalEvent[] events = [new(ID: 3, Value: 10, 10), new(ID: 4, Value: 25, 25), new(ID: 2, Value: 5, 5)];
        foreach (var (line, earning) in page.AllBelow<TopicalEventListItem>().Zip(events))
            line.Init(earning, "event-lanterns-token");
        SampleFooter.SetQuest(percent: 40, secondsLeft: 100_000);
        // SetQuest has to come first: its filters give one bag at a buy-in of 500 and three at
        // 20,000.
        foreach (var (badge, buyIn) in page.AllBelow<QuestLobbyRewardView>().Zip([500, 20_000]))
            badge.UpdateDisplay(new() { GameType = GameType.Gin, Buy_in = buyIn });
        var column = page.GetBelow<LobbyRightPanelPriority>()!;
        foreach (var slot in column.Node.Children)
        {
            var plate = stage.Host.Templates.Open("Plate", slot);
            plate.Fill();
            new Node(plate, "Name", node => node.Add<Text>(text => text.Content = slot.Name)).Size = new(64, 40);
        }
        Report("LR2 LR3 LR4 LR5");
        stage.Step("A large banner", () => Report("LR2 LR3 LR4 LR5 LR6"));
        stage.Step("The largest banner", () => Report("LR2 LR3 LR4 LR6 LR7"));
        stage.Click("InventoryTab", "Inventory");
        stage.Click("OwnVouchers", "Vouchers");

        void Report(string shown)
        {
            // A slot is active if its name occurs in the list. All slots are set before the column
            // is first told, so its rule sees the complete state.
            column.Node.Children.Each(slot => slot.Active = shown.Contains(slot.Name));
            column.Node.Children.Each(_ => column.OnBannersActivated());
        }
    }
}
