using System.Text.Json.Nodes;

namespace Play;

/// <summary>Two games in one match, the guest on a slow line that falls silent for a moment.</summary>
public sealed class TwoShootersTests
{
    const float kSpeed = 3;

    [LongFact] public Task A_team_match() => Play("QVTDM", "TDMVictoryScreen");
    [LongFact] public Task A_rumble() => Play("TDMRB", "TDMVictoryScreen");
    [LongFact] public Task A_royale() => Play("QVBR", "BattleRoyaleVictoryScreen");
    [LongFact] public Task A_royale_in_squads() => Play("EVT-LAMPS", "BattleRoyaleVictoryScreen");

    static async Task Play(string mode, string winners)
    {
        await using var host = await PlayedGame.StartAsync(kSpeed);
        await host.Wait("Home_Screen", 120);
        await using var guest = await PlayedGame.StartAsync(kSpeed, options: $"--seed 2 --server {(await host.State())["server"]}");
        await guest.Wait("Home_Screen", 120);
        await Both(game => game.Do($"match {mode}"));
        await guest.Do("net delay 100");
        while ((string?)(await guest.State())["room"]?["match"] != "in_mg") await guest.Do("run 1");
        await Both(game => game.Do("run 2"));

        // The host walks on while the guest hears nothing; afterwards both see him in the same place.
        string name = (string)(await host.State())["me"]!["name"]!;
        await guest.Do("net lose 100");
        await host.Do("stick move 0.2 1");
        await guest.Do("run 1");
        await guest.Do("net lose 0");
        await host.Do("stick move 0 0");
        await Both(game => game.Do("run 3"));
        var seen = (await guest.State())["players"]!.AsArray().Single(player => (string?)player!["name"] == name);
        Assert.InRange(System.Numerics.Vector2.Distance(Place((await host.State())["me"]), Place(seen)), 0, 0.5f);

        await Both(game => game.Do("bot on"));
        await Both(game => game.Wait(winners, 480));
        Assert.DoesNotContain("Exception", host.Log + guest.Log);

        Task Both(Func<PlayedGame, Task> act) => Task.WhenAll(act(host), act(guest));
    }

    static System.Numerics.Vector2 Place(JsonNode? player) =>
        new([.. ((string)player!["place"]!).Split(' ').Select(number => float.Parse(number, System.Globalization.CultureInfo.InvariantCulture))]);
}
