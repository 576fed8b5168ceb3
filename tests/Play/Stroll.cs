using System.Text.RegularExpressions;

namespace Play;

/// <summary>
/// Follows a way through several screens, as players do. For each press it records what has changed on the screen since the last visit, which sounds were
/// played, and what the server has noted about the player.
/// </summary>
sealed partial class Stroll(PlayedGame game, PressedBySamples observer, DirectoryInfo data)
{
    const string kPause = "run 0.6", kRestart = ":restart", kHome = "Home_Screen", kContinues = "and ";

    /// <summary>The part of the lobby that is compared while no screen is open there.</summary>
    const string kLobby = "Views";

    /// <summary>Beginning of the note about the time from which pocket money is counted. It is left out, since that time changes by itself.</summary>
    const string kPocketMoneyTime = "server PocketMoney.Since";

    /// <summary>How often Escape is pressed at most to get home, where other screens may open by themselves.</summary>
    const int kMostEscapes = 8;

    readonly Dictionary<string, List<string>> mSeen = [];

    /// <summary>
    /// Follows several routes through the screens one after the other, so that each shows what the earlier ones have changed. A route begins at the home
    /// screen, unless its name begins with "and".
    /// </summary>
    public async Task<List<(string Place, List<string> Lines)>> GoAll(IEnumerable<string> ways)
    {
        List<(string, List<string>)> news = [];
        await Begin();
        foreach (string[] line in ways.Select(line => line.Split(": ", 2)))
        {
            string name = line[0];
            string way = line[1];
            if (!name.StartsWith(kContinues, StringComparison.Ordinal)) await GoHome();
            int number = 0;
            foreach (string step in way.Split(" > "))
            {
                number++;
                var changes = await Take(step);
                news.Add(($"{name}, {number}: {step}", changes));
            }
        }
        return news;
    }

    async Task GoHome()
    {
        for (int escapes = 0; escapes < kMostEscapes; escapes++)
        {
            if (await observer.Front() == kHome) break;
            await game.Do("key Escape");
            await game.Do("run 2");
        }
        foreach (string command in SamplePlayer.SameMoment) await game.Do(command);
        // What has changed until now is left out, so that the next step records only its own changes.
        await LookAround();
    }

    /// <summary>
    /// Makes the game remember how each node looks when it is created. The first use of the command <c>open</c> starts that, so a screen is opened and closed.
    /// </summary>
    async Task Begin()
    {
        await GoHome();
        foreach (string command in (string[])["window 1280 720", "open PartyPopup", "run 1"]) await game.Do(command);
        await GoHome();
    }

    /// <summary>Takes one step of a way. Returns what that has changed.</summary>
    /// <param name="step">A button; or another command, if it begins with a colon.</param>
    async Task<List<string>> Take(string step)
    {
        if (step == kRestart)
        {
            await game.KillAndStartAgain();
            await game.Do(SamplePlayer.SameMoment[0]); // sets the clock
            await game.Wait("Scene_MainMenu", seconds: 120);
            await game.Do("run 6");
            await Begin();
            // Begin has looked around already, so what the restart has changed is left out.
            return await LookAround();
        }
        string command = step[0] == ':' ? step[1..] : $"tap {step}";
        try { await game.Do(command); }
        catch (CommandRefusedException) { return ["is not possible"]; }
        await game.Do(kPause);
        // Waits until the curtain is open, and for whatever opens by itself at home.
        if (await observer.Front() == kHome) await game.Do("run 1.5");
        return await LookAround();
    }

    /// <summary>
    /// Returns the screen in front, what has changed there since the last visit, the sounds that were played, what the server has noted, and highlight rings
    /// around other buttons than the one that Enter presses.
    /// </summary>
    async Task<List<string>> LookAround()
    {
        string front = await observer.Front();
        if (front.Length == 0) front = kLobby;
        // At home, the callers have already waited for whatever opens by itself.
        var shown = front == kHome ? await observer.Look(front) : await observer.AtRest(front);
        List<string> lines = [.. shown.Where(line => !sByItself.IsMatch(line))];
        List<string> news = [$"on {front}", .. Snapshot.NewsIn(lines, mSeen.GetValueOrDefault(front, []))];
        var sounds = (await game.Do("heard"))["heard"]!.AsArray().GetValues<string>();
        news.AddRange(sounds.Select(sound => $"hears {sound}").Where(line => !sByItself.IsMatch(line)));
        news.AddRange(TakeRecordChanges());
        var misplacedRings = (await game.State())["astray"]?.AsArray().GetValues<string>() ?? [];
        news.AddRange(misplacedRings.Select(ring => $"Enter presses something else than {ring}"));
        mSeen[front] = lines;
        return news;
    }

    /// <summary>Returns what has changed in the player's record since the last call; nothing once there is another player on this computer.</summary>
    IEnumerable<string> TakeRecordChanges()
    {
        bool hasOtherPlayer = StoredRecord.Query(data, "id from accounts where id not like 'bot%'").Count > 1;
        if (hasOtherPlayer) return [];
        return observer.TakeRecordChanges().Where(fact => !fact.StartsWith(kPocketMoneyTime, StringComparison.Ordinal));
    }

    /// <summary>Lines that change by themselves or differ each time, such as the quality of the connection and the ids of new players.</summary>
    [GeneratedRegex(@"^(Ping|Signal|Offer\w+|Currency|ValueText|Ends|Id: ID |Back: offer|Value: color|hears Request_Friend)")]
    private static partial Regex sByItself { get; }
}
