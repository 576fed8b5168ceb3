namespace Play;

public sealed class SettingTests
{
    [Fact]
    public async Task Each_setting_changes_nothing_else_and_is_kept_for_the_next_start()
    {
        await using var game = await PlayedGame.StartAsync(speed: 8);
        var player = new Collector(game);
        var said = new SortedDictionary<string, string>
        {
            ["MusicLevel"] = "40",
            ["EffectsLevel"] = "100",
            ["MuteFriendsWord"] = "OFF",
            ["MuteInvitesWord"] = "OFF",
        };
        await Open();
        foreach (var (tap, setting, says) in ((string, string, string)[])
            [("1116 742", "MusicLevel", "20"), ("1229 614", "EffectsLevel", "50"), ("Mutes/MuteFriends", "MuteFriendsWord", "ON"), ("Rate/Thirty", "", "")])
        {
            await game.Tap(tap);
            if (setting.Length > 0) said[setting] = says;
            await CheckAll();
        }
        var on = (await player.Boxes("/MuteFriendsKnob")).Single();
        var off = (await player.Boxes("/MuteInvitesKnob")).Single();
        Assert.True(on.Left > (await player.Boxes("/MuteFriendsWord")).Single().Left && off.Left < (await player.Boxes("/MuteInvitesWord")).Single().Left);
        await game.KillAndStartAgain();
        await Open();
        Assert.Equal(30, (int)(await game.State())["frame"]!["rate"]!);

        async Task Open()
        {
            await game.Wait("Home_Screen", 120);
            await game.Do("run 2");
            await game.Tap("Home_Screen/Settings");
            await CheckAll();
        }

        async Task CheckAll()
        {
            await game.Do("run 1.5");
            foreach (var (setting, says) in said) Assert.Equal($"{setting}: {says}", $"{setting}: {(await player.Texts($"/{setting}")).Single()}");
        }
    }
}
