using System.Text.Json.Nodes;
using Xunit;

namespace Play;

/// <summary>What every day brings: a gift, a free turn of the wheel, and three more turns for video ads.</summary>
public sealed class DailyTests
{
    const string kGift = "CalenderPopup", kWheel = "LuckySpinnerPopUp", kPrize = "LuckySpinnerScreen", kClip = "ClipScreen", kAlert = "DefaultAlertDialog";

    [Fact]
    public async Task Each_day_brings_a_gift_and_four_wheel_turns_and_leaving_a_video_ad_costs_nothing()
    {
        await using var game = await PlayedGame.StartAsync(speed: 8);
        var player = new Collector(game);
        await game.Wait("Home_Screen", 60);
        int gold = await player.Gold();

        // The first day brings 100 gold, and the same again for a video ad.
        await Open(game, player, "Gift", kGift);
        await OpenAndLeaveAd("Double");
        await player.Until(async () => await player.Gold() == gold + 100);
        await player.Press("Double");
        await player.Until(async () => await player.Gold() == gold + 200);
        await player.Until(async () => (await player.Texts("Claimed")).Count > 0);
        await game.Do("key Escape");

        await Open(game, player, "Spin", kWheel);
        await Turn(game, player, "Side/Spin");
        await OpenAndLeaveAd("SpinForClip");
        Assert.Equal("3/3", Assert.Single(await player.Texts("Spins")));
        for (int clip = 0; clip < 3; clip++) await Turn(game, player, "SpinForClip");
        // No turn is left, so the popup shows when the next one comes.
        await player.Until(async () => (await player.Texts("Later")).Count > 0);

        // Midnight passes while the popup is open.
        await game.Do("clock +86400");
        await player.Until(async () => (await player.Texts("Spins")).Contains("1/1"));
        await game.Do("key Escape");
        await Open(game, player, "Gift", kGift);
        await player.Press("Claim");

        async Task OpenAndLeaveAd(string button)
        {
            await player.Press(button);
            await game.Wait(kClip);
            await game.Do("key Escape");
            await game.WaitForState(state => !state["screens"]!.ToJsonString().Contains(kClip));
        }
    }

    [Fact]
    public async Task The_daily_gift_opens_at_the_start_but_not_after_a_player_has_chosen_a_mode()
    {
        var data = Directory.CreateTempSubdirectory("quorrels-play");
        try
        {
            await using (var first = await PlayedGame.StartAsync(speed: 4, data: data)) await first.Wait("Home_Screen", 120);
            // The file without an extension holds what this computer has stored about the player.
            string store = Directory.GetFiles(Path.Combine(data.FullName, "Data")).Single(file => !Path.HasExtension(file));
            var kept = JsonNode.Parse(File.ReadAllText(store))!;
            // The gift doesn't open by itself before the player's first match.
            kept["total_matches_started"] = 1;
            File.WriteAllText(store, kept.ToJsonString());

            await using var game = await PlayedGame.StartAsync(speed: 4, data: data);
            await game.Wait("Home_Screen", 120);
            await game.Tap("Home_Screen/ModeCard/Mode");
            await game.Wait("ModeSelectionScreen");
            await game.Do("run 2");
            await game.Tap("ZOMD");
            await game.Wait("Home_Screen");
            await game.Do("run 5");
            Assert.Equal("Home_Screen", (string?)(await game.State())["screens"]![0]);
            await game.KillAndStartAgain();
            await game.Wait(kGift, 120);
        }
        finally
        {
            data.Delete(recursive: true);
        }
    }

    [Fact]
    public async Task A_wheel_turn_whose_response_got_lost_is_paid_once_and_shown_at_the_next_turn()
    {
        await using var game = await PlayedGame.StartAsync(speed: 8);
        var player = new Collector(game);
        await game.Wait("Home_Screen", 60);
        string before = await Wallet(game);
        await Open(game, player, "Spin", kWheel);
        await game.Do("net lose 100 replies");
        // On a slow machine other calls of the home screen are still running, and the alert about their failure covers the wheel.
        await player.Until(async () =>
        {
            if (game.Log.Contains("SpinnerRewardClaimRequest failed", StringComparison.Ordinal)) return true;
            await Open(game, player, "Spin", kWheel);
            await player.TapIfThere("Side/Spin");
            return false;
        });
        await game.Do("net on");
        await player.GoHome();

        // The game fetches by itself what the turn has brought.
        await player.Until(async () => await Wallet(game) != before);
        string paid = await Wallet(game);
        await Turn(game, player, "Side/Spin");
        await player.Until(async () => (await player.Texts("Spins")).Contains("3/3"));
        Assert.Equal(paid, await Wallet(game));
    }

    static async Task<string> Wallet(PlayedGame game) => (await game.State())["wallet"]!.ToJsonString();

    /// <summary>Opens a popup from home. Closes the alert about a lost connection, which may appear first on a slow machine.</summary>
    static Task Open(PlayedGame game, Collector player, string button, string popup) => player.Until(async () =>
    {
        string front = await player.Front();
        if (front == kAlert) await game.Do("key Escape");
        else if (front != popup) await player.TapIfThere(button);
        return front == popup;
    });

    /// <summary>Turns the wheel with one of its buttons, and returns from the prize to the wheel.</summary>
    static async Task Turn(PlayedGame game, Collector player, string button)
    {
        await player.Until(async () =>
        {
            await Open(game, player, "Spin", kWheel);
            return await player.TapIfThere(button);
        });
        await game.Wait(kPrize);
        await player.Until(async () =>
        {
            await game.Do("key Enter");
            return await player.Front() != kPrize;
        });
        await game.Wait(kWheel);
    }
}
