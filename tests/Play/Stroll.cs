using System.Text.RegularExpressions;

namespace Play;

/// <summary>
/// A way through several screens, as players go them. Behind each press stands what has changed there since he last saw that screen, what he hears,
/// and what the server has noted about him.
/// </summary>
sealed partial class Stroll(PlayedGame game, PressedBySamples eye, DirectoryInfo data)
{
    const string kMoment = "run 0.6", kAgain = ":restart", kHome = "Home_Screen", kRoom = "Views", kGoesOn = "and ", kClock = "server PocketMoney.Since";

    /// <summary>Somebody may greet him at home, too.</summary>
    const int kMostWaysBack = 8;

    readonly Dictionary<string, List<string>> mSeen = [];

    /// <summary>All strolls of a player, one after the other: what one has left behind the next one finds. Each begins at home, unless it goes on.</summary>
    public async Task<List<(string Place, List<string> Told)>> GoAll(IEnumerable<string> ways)
    {
        List<(string, List<string>)> news = [];
        await Begin();
        foreach (string[] line in ways.Select(line => line.Split(": ", 2)))
        {
            var (name, way) = (line[0], line[1]);
            if (!name.StartsWith(kGoesOn, StringComparison.Ordinal)) await GoHome();
            int number = 0;
            foreach (string step in way.Split(" > ")) news.Add(($"{name}, {++number}: {step}", await Take(step)));
        }
        return news;
    }

    async Task GoHome()
    {
        for (int way = 0; way < kMostWaysBack && await eye.Front() != kHome; way++)
        {
            await game.Do("key Escape");
            await game.Do("run 2");
        }
        foreach (string command in Treasurer.Moment) await game.Do(command);
        await LookAround();
    }

    /// <summary>From the first screen on the game knows what each looks like before it tells something.</summary>
    async Task Begin()
    {
        await GoHome();
        foreach (string command in (string[])["window 1280 720", "open PartyPopup", "run 1"]) await game.Do(command);
        await GoHome();
    }

    /// <param name="step">A button; behind a colon, another command.</param>
    async Task<List<string>> Take(string step)
    {
        if (step == kAgain)
        {
            await game.KillAndStartAgain();
            await game.Do(Treasurer.Moment[0]);
            await game.Wait("Scene_MainMenu", 120);
            await game.Do("run 6");
            await Begin();
            return await LookAround();
        }
        string command = step[0] == ':' ? step[1..] : $"tap {step}";
        try { await game.Do(command); }
        catch (InvalidOperationException refused) when (refused.Message.StartsWith($"{command}:", StringComparison.Ordinal)) { return ["is not possible"]; }
        await game.Do(kMoment);
        // the curtain, and whoever waits for him there
        if (await eye.Front() == kHome) await game.Do("run 1.5");
        return await LookAround();
    }

    async Task<List<string>> LookAround()
    {
        string front = await eye.Front() is { Length: > 0 } screen ? screen : kRoom;
        List<string> told = [.. (front == kHome ? await eye.Look(front) : await eye.AtRest(front)).Where(line => !sByItself.IsMatch(line))];
        var heard = (await game.Do("heard"))["heard"]!.AsArray().GetValues<string>();
        List<string> news =
        [
            $"on {front}", .. Book.NewsIn(told, mSeen.GetValueOrDefault(front, [])),
            .. heard.Select(sound => $"hears {sound}").Where(line => !sByItself.IsMatch(line)), .. NewlyNoted(),
            .. ((await game.State())["astray"]?.AsArray().GetValues<string>() ?? []).Select(ring => $"Enter presses something else than {ring}"),
        ];
        mSeen[front] = told;
        return news;
    }

    /// <summary>As long as he is the only player on this computer.</summary>
    IEnumerable<string> NewlyNoted() => Savings.Ask(data, "id from accounts where id not like 'bot%'").Count > 1 ? []
        : eye.NewlyNoted().Where(fact => !fact.StartsWith(kClock, StringComparison.Ordinal));

    /// <summary>Something else every few seconds, or on each computer; each new player has an id of his own, and friends write when they like.</summary>
    [GeneratedRegex(@"^(Ping|Offer\w+|Currency|ValueText|Ends|Id: ID |Back: offer|Value: color|hears Request_Friend)")]
    private static partial Regex sByItself { get; }
}
