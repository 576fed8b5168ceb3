using System.Text.Json.Nodes;
using System.Text.RegularExpressions;

namespace Play;

/// <summary>
/// What each button of a screen does to a well-off player: what the screen tells then, what it opens, and what the server has noted about him.
/// A question is answered with no, and then with yes. `pressed.json` has all that as it was, see CONTRIBUTING.md.
/// </summary>
/// <param name="notesAll">Also what the server counts by itself.</param>
sealed partial class PressedBySamples(PlayedGame game, DirectoryInfo data, bool notesAll = false)
{
    /// <summary>A question says what it asks; what a whole screen tells is read elsewhere.</summary>
    const int kMostWords = 15;

    /// <summary>Things behind a tab, and things that differ by their number.</summary>
    const int kMostNew = 2, kMostTwins = 2;

    const string kMoment = "run 0.6";

    /// <summary>What the player has done is counted and paid a while later, by whatever he looks at then.</summary>
    static readonly string[] sByItself = ["Missions", "Pass", "Held", "Statistics", "Done", "Matches", "Met"];

    /// <summary>Advertises something by chance.</summary>
    const string kClip = "ClipScreen", kWholeClip = "run 6", kHome = "Home_Screen";

    /// <summary>What a button has opened may have opened something itself.</summary>
    const int kMostWaysBack = 3;

    /// <summary>Until nothing counts or falls any more; some screens never rest.</summary>
    const int kMostLooks = 12;

    /// <summary>Into a room, a match or a lesson; those have tests of their own, and no two of them begin after the same time.</summary>
    static readonly string[] sWaysOut =
    [
        "ModeCard/Play", "EventPopup/Card/Play", "Entry/Play", "Pair/Furniture", "Cards/Host/Pop/Poster/Face", "PartyPopup/Card/Create",
        "CopyLink/Marchers/Banner", "PlayerCustomization/MyLobby", "TryHero/Try", "TutorialSkipPopup/Card/Buttons/Right", "WaysOn/Again",
        "OnboardingRumbleCompletedPopup/Back",
    ];

    /// <summary>What the first letters have found makes way for what the next one finds, and comes again when that is taken back.</summary>
    static readonly string[] sWriting = ["type Mo", "type p", "key Backspace"];

    const string kNo = "Buttons/Negative", kYes = "Buttons/Positive";

    /// <summary>A question may also be left open: by a touch of the ground round its window, or by the key that leads back.</summary>
    static readonly (string Name, string Command)[] sLeaves = [("beside", "tap 6 6"), ("Escape", "key Escape")];

    List<string> mFresh = [], mNoted = [];
    string mSample = "";

    public List<(string Place, List<string> Told)> News { get; } = [];

    public async Task Press(string screen)
    {
        mSample = "";
        await PressAll(screen, screen);
        foreach (string sample in ToldBySamples.MoreOf(screen))
        {
            mSample = sample;
            await PressAll(screen, Path.GetFileNameWithoutExtension(sample));
        }
    }

    async Task PressAll(string screen, string name)
    {
        var first = mFresh = await Open(screen);
        var buttons = await Buttons(screen);
        // of seats, levels and other numbered things the first ones are enough
        foreach (string button in buttons.GroupBy(path => sNumber.Replace(path, "")).SelectMany(twins => twins.Take(kMostTwins)))
        {
            string place = $"{name} > {Short(screen, button)}";
            if (await Press(screen, button, place))
            {
                var (told, before) = (News[^1].Told, mFresh);
                await Answer(screen, button, place);
                await PressAfterReturn(screen, button, place, told, before);
            }
            else if (await Write(screen, place)) mFresh = await Open(screen);
            else if ((await Buttons(screen)).Except(buttons).Take(kMostNew).ToList() is [_, ..] fresh) await PressNew(screen, button, place, fresh);
            else await Press(screen, button, $"{place} again");
            if (!(await Look(screen)).SequenceEqual(mFresh) || await Front() != screen) mFresh = await Open(screen);
        }
        if (!Array.Exists(sWaysOut, way => way.StartsWith($"{screen}/", StringComparison.Ordinal))) await Leave(screen, name);
        if (buttons.Count > 0 && Book.NewsIn(await Open(screen), first).ToList() is [_, ..] left) News.Add(($"{name}, opened again", left));
    }

    /// <summary>Back by the key that leads there, and then the same button once more: what the first time has left behind shows on both.</summary>
    async Task PressAfterReturn(string screen, string button, string place, List<string> first, List<string> before)
    {
        for (int way = 0; way < kMostWaysBack && await Front() is var front && front != screen; way++)
        {
            if (front == kHome) return;
            await game.Do(front == kClip ? kWholeClip : "key Escape");
            await game.Do(kMoment);
        }
        if (await Front() != screen) return;
        List<string> news = [.. Book.NewsIn(await AtRest(screen), before), .. NewlyNoted()];
        News.Add(($"{place} > back", news.Count > 0 ? news : ["as before"]));
        if (!await Sees(button)) return;
        int told = News.Count;
        await Press(screen, button, $"{place} > back > again");
        if (News.Count > told && News[^1].Told.SequenceEqual(first)) News[^1] = (News[^1].Place, ["as before"]);
    }

    /// <summary>If there is a field to write in now.</summary>
    async Task<bool> Write(string screen, string place)
    {
        foreach (string command in sWriting)
        {
            var before = await Look(screen);
            try { await game.Do(command); }
            catch (InvalidOperationException refused) when (refused.Message.StartsWith(command, StringComparison.Ordinal)) { return false; }
            await game.Do(kMoment);
            News.Add(($"{place} > {command}", [.. Book.NewsIn(await AtRest(screen), before)]));
        }
        return true;
    }

    /// <summary>By the key that leads back, if it closes this one.</summary>
    async Task Leave(string screen, string name)
    {
        await game.Do("key Escape");
        await game.Do(kMoment);
        if (!(await game.State())["screens"]!.AsArray().GetValues<string>().Contains(screen)) News.Add(($"{name} > Escape", ["closes", .. NewlyNoted()]));
    }

    /// <summary>What a button has brought to light, such as the things behind a tab.</summary>
    async Task PressNew(string screen, string button, string place, List<string> buttons)
    {
        foreach (string next in buttons)
        {
            if (!await Sees(next))
            {
                await Open(screen);
                if (!await Sees(button)) return;
                await game.Tap(button);
                await game.Do(kMoment);
            }
            if (await Sees(next)) await Press(screen, next, $"{place} > {Short(screen, next)}");
        }
    }

    static string Short(string screen, string button) => button[(button.IndexOf($"/{screen}/", StringComparison.Ordinal) + screen.Length + 2)..];

    /// <summary>If it has opened a question.</summary>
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
            await game.Do(kMoment);
            return true;
        }
    }

    /// <returns>Whether something else has opened.</returns>
    Task<bool> Press(string screen, string button, string place) => Do(screen, $"tap {button}", place);

    async Task<bool> Do(string screen, string command, string place)
    {
        var (told, before) = (await Look(screen), await Front());
        try { await game.Do(command); }
        catch (InvalidOperationException refused) when (refused.Message.StartsWith($"{command}:", StringComparison.Ordinal)) { return false; }
        await game.Do(kMoment);
        string front = await Front();
        List<string> news = front == before ? [.. Book.NewsIn(await Look(screen), told)] : [$"opens {front}"];
        if (front != before && front != kClip && await Look(front) is { Count: <= kMostWords } words) news.AddRange(words);
        news.AddRange(NewlyNoted());
        if (news.Count > 0) News.Add((place, news));
        return front != before;
    }

    public List<string> NewlyNoted()
    {
        var (noted, before) = (Noted(), mNoted);
        mNoted = noted;
        return [.. Book.NewsIn(noted, before).Select(fact => $"server {fact}")];
    }

    async Task<List<string>> Open(string screen)
    {
        await game.Do("home");
        foreach (string command in Treasurer.Moment) await game.Do(command);
        await game.Do($"open {screen} {mSample}".TrimEnd());
        await game.Do("run 1");
        mNoted = Noted();
        return await Look(screen);
    }

    async Task<bool> Sees(string button) => (await Nodes("")).Exists(node => ((string)node["path"]!).EndsWith(button, StringComparison.Ordinal));

    async Task<List<string>> Buttons(string screen) =>
        [.. (await Nodes(screen)).Where(node => (node["taps"] ?? node["writes"]) is not null).Select(node => (string)node["path"]!).Distinct()
            .Where(path => !sWaysOut.Any(path.EndsWith))];

    /// <summary>Some screens have closed by themselves.</summary>
    async Task<List<JsonNode>> Nodes(string screen)
    {
        try { return [.. (await game.Do($"tree {screen}".TrimEnd()))["nodes"]!.AsArray().OfType<JsonNode>()]; }
        catch (InvalidOperationException) { return []; }
    }

    public async Task<List<string>> Look(string screen)
    {
        try
        {
            var told = (await game.Do($"told {screen}"))["told"]!.AsArray().GetValues<string>();
            return [.. told.Where(line => !sRandom.IsMatch(line)).Select(line => sMoving.Replace(line, ""))];
        }
        catch (InvalidOperationException) { return []; }
    }

    public async Task<List<string>> AtRest(string screen)
    {
        var (told, before) = (await Look(screen), new List<string>());
        for (int look = 0; look < kMostLooks && !told.SequenceEqual(before); look++)
        {
            before = told;
            await game.Do(kMoment);
            told = await Look(screen);
        }
        return told;
    }

    public async Task<string> Front() => (string?)(await game.State())["screens"]!.AsArray().FirstOrDefault() ?? "";

    /// <summary>Each fact of the player's record on a line of its own, and so each thing in a list.</summary>
    List<string> Noted()
    {
        List<string> facts = [];
        foreach (var (name, part) in Savings.Read(data).AsObject().Where(part => notesAll || !sByItself.Contains(part.Key))) Note(name, part);
        return facts;

        void Note(string place, JsonNode? fact)
        {
            if (fact is JsonObject parts) foreach (var (name, part) in parts) Note($"{place}.{name}", part);
            else if (fact is JsonArray list) facts.AddRange(list.Select(part => $"{place}: {sRandomPart.Replace(part?.ToJsonString() ?? "", "")}"));
            else if (!sRandom.IsMatch($"{place}: ")) facts.Add($"{place}: {fact}");
        }
    }

    /// <summary>New for each player or on each computer, or a clock; and what only turns or fades.</summary>
    [GeneratedRegex(@"^(PlayerId|KeyText|Invitation|Caret|Left|TimeLeft|Time|Timer|Seconds|Progress|Burnt|Sent)\b|/tmp/|^[^:]+:( (angle|alpha) [-\d.]+,?)+$")]
    private static partial Regex sRandom { get; }

    /// <summary>Goes by frames, and an answer may come one later.</summary>
    [GeneratedRegex(@"(,|:) (angle|alpha) [-\d.]+|\d+s\b|( : )?\d+ms\b")]
    private static partial Regex sMoving { get; }

    [GeneratedRegex(@"\d+")]
    private static partial Regex sNumber { get; }

    [GeneratedRegex("""
        "(Id|Order|Expires|RoomMatchId|Token|Answer)":("[^"]*"|\d+),?
        """)]
    private static partial Regex sRandomPart { get; }
}
