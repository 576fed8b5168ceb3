using System.Text.Json.Nodes;
using System.Text.RegularExpressions;

namespace Play;

/// <summary>
/// Presses each button of a screen for a wealthy player, and notes what the screen shows then, what it opens, and what the server records. Questions are
/// answered with no, and then with yes. `pressed.json` contains how it was, see CONTRIBUTING.md.
/// </summary>
/// <param name="notesAll">True to include what the server counts by itself.</param>
sealed partial class PressedBySamples(PlayedGame game, DirectoryInfo data, bool notesAll = false)
{
    /// <summary>A screen with up to this many lines is a question, whose words are noted. What larger ones show is recorded elsewhere.</summary>
    const int kMostWords = 15;

    /// <summary>How many new buttons behind a tab are pressed, and how many that differ only by a number.</summary>
    const int kMostNew = 2, kMostAlike = 2;

    const string kPause = "run 0.6";

    /// <summary>Parts of the record that the server updates a while after the player has done something, whatever is pressed then.</summary>
    static readonly string[] sUpdatedLater = ["Missions", "Pass", "Held", "Statistics", "Done", "Matches", "Met"];

    /// <summary>The screen of a video ad, which shows something random, and the wait for its end.</summary>
    const string kClip = "ClipScreen", kWholeClip = "run 6", kHome = "Home_Screen";

    /// <summary>How often Escape is pressed to get back. The screen that a button opens may have opened another one.</summary>
    const int kMostWaysBack = 3;

    /// <summary>Number of looks until nothing counts or falls any more. Some screens never rest.</summary>
    const int kMostLooks = 12;

    /// <summary>Buttons that lead into a room, a match or a tutorial. They have tests of their own, and never begin after the same time.</summary>
    static readonly string[] sWaysOut =
    [
        "ModeCard/Play", "EventPopup/Card/Play", "Entry/Play", "Pair/Furniture", "Cards/Host/Pop/Poster/Face", "PartyPopup/Card/Create",
        "CopyLink/Marchers/Banner", "PlayerCustomization/MyLobby", "TryHero/Try", "TutorialSkipPopup/Card/Buttons/Right", "WaysOn/Again",
        "OnboardingRumbleCompletedPopup/Back",
    ];

    /// <summary>Types into a search field. Each letter changes what is found, and deleting it brings the last results back.</summary>
    static readonly string[] sWriting = ["type Mo", "type p", "key Backspace"];

    const string kNo = "Buttons/Negative", kYes = "Buttons/Positive";

    /// <summary>How to leave a question without an answer: with a tap beside its window, or with Escape.</summary>
    static readonly (string Name, string Command)[] sLeaves = [("beside", "tap 6 6"), ("Escape", "key Escape")];

    List<string> mWhenOpened = [], mLastRecord = [];
    string mSample = "";

    public List<(string Place, List<string> Lines)> News { get; } = [];

    public async Task Press(string screen)
    {
        mSample = "";
        await PressAll(screen, screen);
        foreach (string sample in ShownBySamples.MoreOf(screen))
        {
            mSample = sample;
            await PressAll(screen, Path.GetFileNameWithoutExtension(sample));
        }
    }

    async Task PressAll(string screen, string name)
    {
        var first = mWhenOpened = await Open(screen);
        var buttons = await Buttons(screen);
        // Of numbered things, such as seats and levels, the first ones are enough.
        foreach (string button in buttons.GroupBy(path => sNumber.Replace(path, "")).SelectMany(twins => twins.Take(kMostAlike)))
        {
            string place = $"{name} > {Short(screen, button)}";
            if (await Press(screen, button, place))
            {
                var lines = News[^1].Lines;
                var before = mWhenOpened;
                await Answer(screen, button, place);
                await PressAfterReturn(screen, button, place, lines, before);
            }
            else if (await Write(screen, place)) mWhenOpened = await Open(screen);
            else if ((await Buttons(screen)).Except(buttons).Take(kMostNew).ToList() is [_, ..] fresh) await PressNew(screen, button, place, fresh);
            else await Press(screen, button, $"{place} again");
            if (!(await Look(screen)).SequenceEqual(mWhenOpened) || await Front() != screen) mWhenOpened = await Open(screen);
        }
        if (!Array.Exists(sWaysOut, way => way.StartsWith($"{screen}/", StringComparison.Ordinal))) await Leave(screen, name);
        if (buttons.Count > 0 && Snapshot.NewsIn(await Open(screen), first).ToList() is [_, ..] left) News.Add(($"{name}, opened again", left));
    }

    /// <summary>Returns with Escape and presses the same button once more, because both may show what the first press has left behind.</summary>
    async Task PressAfterReturn(string screen, string button, string place, List<string> first, List<string> before)
    {
        for (int way = 0; way < kMostWaysBack && await Front() is var front && front != screen; way++)
        {
            if (front == kHome) return;
            await game.Do(front == kClip ? kWholeClip : "key Escape");
            await game.Do(kPause);
        }
        if (await Front() != screen) return;
        List<string> news = [.. Snapshot.NewsIn(await AtRest(screen), before), .. NewlyNoted()];
        News.Add(($"{place} > back", news.Count > 0 ? news : ["as before"]));
        if (!await Sees(button)) return;
        int count = News.Count;
        await Press(screen, button, $"{place} > back > again");
        if (News.Count > count && News[^1].Lines.SequenceEqual(first)) News[^1] = (News[^1].Place, ["as before"]);
    }

    /// <summary>Types something, if there is a field for it now.</summary>
    async Task<bool> Write(string screen, string place)
    {
        foreach (string command in sWriting)
        {
            var before = await Look(screen);
            try { await game.Do(command); }
            catch (InvalidOperationException refused) when (refused.Message.StartsWith(command, StringComparison.Ordinal)) { return false; }
            await game.Do(kPause);
            News.Add(($"{place} > {command}", [.. Snapshot.NewsIn(await AtRest(screen), before)]));
        }
        return true;
    }

    /// <summary>Presses Escape, and notes it if that closes the screen.</summary>
    async Task Leave(string screen, string name)
    {
        await game.Do("key Escape");
        await game.Do(kPause);
        if (!(await game.State())["screens"]!.AsArray().GetValues<string>().Contains(screen)) News.Add(($"{name} > Escape", ["closes", .. NewlyNoted()]));
    }

    /// <summary>Presses the buttons that another one has revealed, such as the items behind a tab.</summary>
    async Task PressNew(string screen, string button, string place, List<string> buttons)
    {
        foreach (string next in buttons)
        {
            if (!await Sees(next))
            {
                await Open(screen);
                if (!await Sees(button)) return;
                await game.Tap(button);
                await game.Do(kPause);
            }
            if (await Sees(next)) await Press(screen, next, $"{place} > {Short(screen, next)}");
        }
    }

    static string Short(string screen, string button) => button[(button.IndexOf($"/{screen}/", StringComparison.Ordinal) + screen.Length + 2)..];

    /// <summary>If the button has opened a question, leaves it open, answers with no, and then with yes.</summary>
    async Task Answer(string screen, string button, string place)
    {
        if (await Sees(kNo))
        {
            foreach (var (name, command) in ((string, string)[])[.. sLeaves, ("no", $"tap {kNo}")])
            {
                if (await Do(screen, command, $"{place} > {name}") && !await AskAgain()) return;
            }
        }
        if (await Sees(kYes)) await Press(screen, kYes, $"{place} > yes");

        async Task<bool> AskAgain()
        {
            if (await Front() != screen || !await Sees(button)) await Open(screen);
            if (!await Sees(button)) return false;
            await game.Tap(button);
            await game.Do(kPause);
            return true;
        }
    }

    /// <returns>Whether something else has opened.</returns>
    Task<bool> Press(string screen, string button, string place) => Do(screen, $"tap {button}", place);

    async Task<bool> Do(string screen, string command, string place)
    {
        var lines = await Look(screen);
        string before = await Front();
        try { await game.Do(command); }
        catch (InvalidOperationException refused) when (refused.Message.StartsWith($"{command}:", StringComparison.Ordinal)) { return false; }
        await game.Do(kPause);
        string front = await Front();
        List<string> news = front == before ? [.. Snapshot.NewsIn(await Look(screen), lines)] : [$"opens {front}"];
        if (front != before && front != kClip && await Look(front) is { Count: <= kMostWords } words) news.AddRange(words);
        news.AddRange(NewlyNoted());
        if (news.Count > 0) News.Add((place, news));
        return front != before;
    }

    public List<string> NewlyNoted()
    {
        var noted = Noted();
        var before = mLastRecord;
        mLastRecord = noted;
        return [.. Snapshot.NewsIn(noted, before).Select(fact => $"server {fact}")];
    }

    async Task<List<string>> Open(string screen)
    {
        await game.Do("home");
        foreach (string command in SamplePlayer.SameMoment) await game.Do(command);
        await game.Do($"open {screen} {mSample}".TrimEnd());
        await game.Do("run 1");
        mLastRecord = Noted();
        return await Look(screen);
    }

    async Task<bool> Sees(string button) => (await Nodes("")).Exists(node => ((string)node["path"]!).EndsWith(button, StringComparison.Ordinal));

    async Task<List<string>> Buttons(string screen) =>
        [.. (await Nodes(screen)).Where(node => (node["taps"] ?? node["writes"]) is not null).Select(node => (string)node["path"]!).Distinct()
            .Where(path => !sWaysOut.Any(path.EndsWith))];

    /// <summary>The visible nodes of the screen; none if it has closed by itself.</summary>
    async Task<List<JsonNode>> Nodes(string screen)
    {
        try { return [.. (await game.Do($"tree {screen}".TrimEnd()))["nodes"]!.AsArray().OfType<JsonNode>()]; }
        catch (InvalidOperationException) { return []; }
    }

    public async Task<List<string>> Look(string screen)
    {
        try
        {
            var lines = (await game.Do($"told {screen}"))["told"]!.AsArray().GetValues<string>();
            return [.. lines.Where(line => !sRandom.IsMatch(line)).Select(line => sMoving.Replace(line, ""))];
        }
        catch (InvalidOperationException) { return []; }
    }

    public async Task<List<string>> AtRest(string screen)
    {
        var lines = await Look(screen);
        var before = new List<string>();
        for (int look = 0; look < kMostLooks && !lines.SequenceEqual(before); look++)
        {
            before = lines;
            await game.Do(kPause);
            lines = await Look(screen);
        }
        return lines;
    }

    public async Task<string> Front() => (string?)(await game.State())["screens"]!.AsArray().FirstOrDefault() ?? "";

    /// <summary>The player's record on the server, with a line for each value and each item of a list.</summary>
    List<string> Noted()
    {
        List<string> facts = [];
        foreach (var (name, part) in StoredRecord.Read(data).AsObject().Where(part => notesAll || !sUpdatedLater.Contains(part.Key))) Note(name, part);
        return facts;

        void Note(string place, JsonNode? fact)
        {
            if (fact is JsonObject parts) foreach (var (name, part) in parts) Note($"{place}.{name}", part);
            else if (fact is JsonArray list) facts.AddRange(list.Select(part => $"{place}: {sRandomPart.Replace(part?.ToJsonString() ?? "", "")}"));
            else if (!sRandom.IsMatch($"{place}: ")) facts.Add($"{place}: {fact}");
        }
    }

    /// <summary>Lines that differ for each player or computer, clocks, and nodes that only turn or fade.</summary>
    [GeneratedRegex(@"^(PlayerId|KeyText|Invitation|Caret|Left|TimeLeft|Time|Timer|Seconds|Progress|Burnt|Sent)\b|/tmp/|^[^:]+:( (angle|alpha) [-\d.]+,?)+$")]
    private static partial Regex sRandom { get; }

    /// <summary>Parts of a line that depend on the exact frame, since an answer may come a frame later.</summary>
    [GeneratedRegex(@"(,|:) (angle|alpha) [-\d.]+|\d+s\b|( : )?\d+ms\b")]
    private static partial Regex sMoving { get; }

    [GeneratedRegex(@"\d+")]
    private static partial Regex sNumber { get; }

    [GeneratedRegex("""
        "(Id|Order|Expires|RoomMatchId|Token|Answer)":("[^"]*"|\d+),?
        """)]
    private static partial Regex sRandomPart { get; }
}
