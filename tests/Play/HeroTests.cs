using Xunit;

namespace Play;

/// <summary>Buying upgrades of a hero, and their effect in a match.</summary>
public sealed class HeroTests
{
    /// <summary>Gold of a new player, and the prices of the first two upgrades. The third costs more than is left then.</summary>
    const int kGold = 50, kFirstPrice = 20, kSecondPrice = 25;

    // The middle of the button with the price.
    const string kTapPrice = "tap 1326 356";

    // The first hero in the list.
    const string kTapHero = "tap 250 540";

    [Fact]
    public async Task Hero_upgrades_can_be_bought_until_the_gold_is_gone_and_work_in_a_match()
    {
        await using var game = await PlayedGame.StartAsync(speed: 4);
        await game.Wait("Home_Screen", 60);
        await game.Do("run 1.5");
        await game.Tap("Touch"); // the hero on the home screen
        await game.Wait("StarScreen");
        await game.Do("run 1.5");
        await game.Do(kTapHero);
        await game.Wait("StarInfoScreen");
        await game.Do("run 1");
        // Drive mode skips the guided tours, so the hints of this screen must be hidden, too.
        await Assert.ThrowsAsync<CommandRefusedException>(() => game.Tap("DamageHint"));
        await game.Tap("Upgrades");
        await game.Wait("HeroProgressionScreen");
        await game.Do("run 2");

        await Open(game, "IGS-1-MIN-1");
        // A second tap buys nothing more.
        await game.Do(kTapPrice);
        await game.Do(kTapPrice);
        await game.Do("run 1");
        await game.Tap("Thanks");
        await game.Wait("HeroProgressionScreen");
        Assert.Equal(kGold - kFirstPrice, await Gold(game));

        await Open(game, "IGS-1-MIN-2");
        await game.Do("net off");
        await game.Do(kTapPrice);
        await game.Do("run 2");
        await game.Do("net on");
        await game.WaitForState(state => (bool)state["online"]!);
        await new Collector(game).Press("Positive"); // waits for the alert about the lost connection and closes it
        await game.Do("run 1");
        Assert.Equal(kGold - kFirstPrice, await Gold(game));
        // The popup has closed if the game sent the purchase before it noticed the lost connection.
        if (!(await game.State())["screens"]!.ToJsonString().Contains("HeroProgressPurchasePopup")) await Open(game, "IGS-1-MIN-2");
        await game.Do(kTapPrice);
        // The game goes back to the upgrades by itself.
        await game.Wait("HeroProgressionScreen");
        Assert.Equal(kGold - kFirstPrice - kSecondPrice, await Gold(game));

        await Open(game, "IGS-1-MIN-3");
        await game.Do(kTapPrice);
        await game.Do("run 1.5");
        Assert.Contains("YOU NEED", (await game.Do("texts")).ToJsonString());
        await game.Tap("Close");
        await game.Do("run 1");

        await game.Do("match QVTDM");
        var state = await game.WaitForState(state => state["me"]?["health"] is not null);
        // The second upgrade has raised the hero's 1050 health by three percent.
        Assert.Equal(1082, (int)state["me"]!["health"]!);
    }

    static async Task Open(PlayedGame game, string step)
    {
        await game.Tap($"{step}/Sign/Minor/MinorButton");
        await game.Wait("HeroProgressPurchasePopup");
        await game.Do("run 0.5");
    }

    static async Task<int> Gold(PlayedGame game) => (int)(await game.State())["wallet"]!["gold"]!;
}
