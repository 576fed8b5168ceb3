namespace Play;

public sealed class SettingTests
{
    [Fact]
    public async Task Each_setting_affects_no_other_setting_and_is_kept_for_the_next_start()
    {
        await using var game = await PlayedGame.StartAsync(speed: 8);
        var player = new Collector(game);
        var expected = new SortedDictionary<string, string>
        {
            ["MusicLevel"] = "40",
            ["EffectsLevel"] = "100",
            ["MuteFriendsWord"] = "OFF",
            ["MuteInvitesWord"] = "OFF",
        };
        await Open();
        // The two positions lie on the sliders for music and effects. The frame rate is checked at the end.
        (string Tap, string Setting, string Says)[] changes =
            [("1116 742", "MusicLevel", "20"), ("1229 614", "EffectsLevel", "50"), ("Mutes/MuteFriends", "MuteFriendsWord", "ON"), ("Rate/Thirty", "", "")];
        foreach (var (tap, setting, says) in changes)
        {
            await game.Tap(tap);
            if (setting.Length > 0) expected[setting] = says;
            await CheckAll();
        }
        // The knob of a switch lies to the right of its word if the switch is on, and to the left if it is off.
        Assert.True(await LeftOf("MuteFriendsKnob") > await LeftOf("MuteFriendsWord"));
        Assert.True(await LeftOf("MuteInvitesKnob") < await LeftOf("MuteInvitesWord"));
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
            foreach (var (setting, says) in expected)
            {
                string shown = (await player.Texts($"/{setting}")).Single();
                Assert.Equal($"{setting}: {says}", $"{setting}: {shown}");
            }
        }

        async Task<float> LeftOf(string node) => (await player.Boxes($"/{node}")).Single().Left;
    }
}
