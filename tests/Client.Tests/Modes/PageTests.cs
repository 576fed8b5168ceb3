using Engine;
using Protocol.Rooms;

namespace Client.Tests;

public sealed class PageTests : StagedHunt
{
    [Theory]
    [InlineData("", "ListView", "MapView")]
    [InlineData("Chat", "ChatTab", "KickTab")]
    [InlineData("Settings", "GeneralTab", "ControlsTab")]
    [InlineData("Settings ControlsTab", "KeysTab", "AimTab")]
    public void Switching_between_two_tabs_and_back_shows_each_page_unchanged(string openedBy, string firstTab, string secondTab)
    {
        // Each step is recorded, but this test doesn't compare the journal with a file, so it needs no name.
        Enter(GameMode.COPS_N_ROBBERS, journal: "", MakePlayer("Mop", PlayerRole.PUMBLE, x: -1.5f));
        Step("has something to do", () =>
        {
            Me.Tasks = [new() { Id = InGameTaskManager.JB_BLIND_CAMERA, Enabled = true }];
            PublishEvent(new TaskbarUpdatedEvent());
        });
        foreach (string button in openedBy.Split(' ', StringSplitOptions.RemoveEmptyEntries)) TapAndList(button);
        string firstPage = TapAndList(firstTab);
        string secondPage = TapAndList(secondTab);
        Assert.NotEqual(firstPage, secondPage);
        Assert.Equal(firstPage, TapAndList(firstTab));
        Assert.Equal(secondPage, TapAndList(secondTab));

        // Taps the button and returns the paths of everything that its panel shows then.
        static string TapAndList(string name)
        {
            // A screen that opens for the first time has to be loaded.
            TestGame.Until(() => Quorrels.Elements.Find(name) is not null);
            var button = Quorrels.Elements.Find(name)!;
            Hand.Tap(Quorrels.Elements.MiddleOf(button));
            App.Advance(1);
            var page = Quorrels.Elements.Visible().Where(node => Quorrels.Elements.IsAtOrBelow(node, button.Parent!.Parent!));
            return string.Join('\n', page.Select(node => node.Path));
        }
    }
}
