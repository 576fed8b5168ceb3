using System.Text.Json.Nodes;
using System.Text.RegularExpressions;

namespace Play;

/// <summary>
/// Presses the buttons of a screen, and notes what each of them changes on the screen, what it opens, and what the server stores. Questions are answered with
/// their negative button, and then with the positive one. <see cref="ScreenTests"/> compares the notes with `pressed.json`, see CONTRIBUTING.md.
/// </summary>
/// <param name="notesAll">True to include the parts of the player's record that the server updates with a delay.</param>
sealed partial class PressedBySamples(PlayedGame game, DirectoryInfo data, bool notesAll = false)
{
    /// <summary>The lines of a screen that a button opens are noted if there are at most this many. `shown.json` records larger screens.</summary>
    const int kMostNotedLines = 15;

    /// <summary>Maximum number of buttons that are pressed among those that another button, such as a tab, has revealed.</summary>
    const int kMostNew = 2;

    /// <summary>Maximum number of buttons that are pressed among those whose paths differ only by a number.</summary>
    const int kMostAlike = 2;

    const string kPause = "run 0.6", kHome = "Home_Screen";

    /// <summary>Parts of the record that the server updates with a delay. The change would be noted for a later press that hasn't caused it.</summary>
    static readonly string[] sUpdatedLater = ["Missions", "Pass", "Held", "Statistics", "Done", "Matches", "Met"];

    /// <summary>The screen of a video ad, which shows something random.</summary>
    const string kClip = "ClipScreen";

    /// <summary>The command that waits for the end of a video ad.</summary>
    const string kWholeClip = "run 6";

    /// <summary>How often Escape is pressed at most to get back. The screen that a button opens may have opened another one.</summary>
    const int kMostEscapes = 3;

    /// <summary>Maximum number of looks at a screen while it comes to rest. Some screens never do.</summary>
    const int kMostLooks = 12;

    /// <summary>
    /// Buttons that lead into a room, a match or a tutorial. These have tests of their own, and take a different time to begin on each run.
    /// </summary>
    static readonly string[] sWaysOut =
    [
        "ModeCard/Play", "EventPopup/Card/Play", "Entry/Play", "Pair/Furniture", "Cards/Host/Pop/Poster/Face", "PartyPopup/Card/Create",
        "CopyLink/Marchers/Banner", "PlayerCustomization/MyLobby", "TryHero/Try", "TutorialSkipPopup/Card/Buttons/Right", "WaysOn/Again",
        "OnboardingRumbleCompletedPopup/Back",
    ];

    /// <summary>Commands that type into a text field. In a search, deleting the last letter brings the former results back.</summary>
    static readonly string[] sWriting = ["type Mo", "type p", "key Backspace"];

    const string kNo = "Buttons/Negative", kYes = "Buttons/Positive";

    /// <summary>Ways to close a question without its positive button: a tap beside its window, Escape, and the negative button.</summary>
    static readonly (string Name, string Command)[] sRefusals = [("beside", "tap 6 6"), ("Escape", "key Escape"), ("no", $"tap {kNo}")];

    /// <summary>What the screen showed when it was last opened. Later looks at it are compared with this.</summary>
    List<string> mWhenOpened = [];
    List<string> mLastRecord = [];

    /// <summary>File with the data that the screen shows; empty for its usual sample data.</summary>
    string mSample = "";

    /// <summary>What each press has changed. <c>Place</c> tells how the button was reached.</summary>
    public List<(string Place, List<string> Lines)> News { get; } = [];

    /// <summary>Presses the buttons of the screen, first with its usual sample data, and then with each further sample.</summary>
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
        var first = await Open(screen);
        mWhenOpened = first;
        var buttons = await Buttons(screen);
        // Of numbered things, such as seats and levels, the first ones are enough.
        var distinct = buttons.GroupBy(path => sNumber.Replace(path, "")).SelectMany(twins => twins.Take(kMostAlike));
        foreach (string button in distinct)
        {
            await PressAndFollow(screen, button, $"{name} > {Short(screen, button)}", buttons);
            bool isUnchanged = (await Look(screen)).SequenceEqual(mWhenOpened) && await Front() == screen;
            if (!isUnchanged) mWhenOpened = await Open(screen);
        }
        // Where a button leads out of the menus, Escape may do so, too.
        bool hasWayOut = Array.Exists(sWaysOut, way => way.StartsWith($"{screen}/", StringComparison.Ordinal));
        if (!hasWayOut) await Leave(screen, name);
        if (buttons.Count == 0) return;
        List<string> lastingChanges = [.. Snapshot.NewsIn(await Open(screen), first)];
        if (lastingChanges.Count > 0) News.Add(($"{name}, opened again", lastingChanges));
    }

    /// <summary>Presses the button, and then goes on with what it has opened or revealed.</summary>
    /// <param name="buttons">All buttons that the screen had when it opened.</param>
    async Task PressAndFollow(string screen, string button, string place, List<string> buttons)
    {
        var (hasOpened, changes) = await Run(screen, $"tap {button}");
        Note(place, changes);
        if (hasOpened)
        {
            await Answer(screen, button, place);
            await PressAfterReturn(screen, button, place, firstChanges: changes);
            return;
        }
        bool hasWritten = await Write(screen, place);
        if (hasWritten)
        {
            mWhenOpened = await Open(screen);
            return;
        }
        List<string> revealed = [.. (await Buttons(screen)).Except(buttons).Take(kMostNew)];
        if (revealed.Count > 0) await PressNew(screen, button, place, revealed);
        else await Press(screen, button, $"{place} again");
    }

    /// <summary>Returns with Escape, notes what the first press has left behind, and presses the same button once more.</summary>
    /// <param name="firstChanges">What the first press has changed.</param>
    async Task PressAfterReturn(string screen, string button, string place, List<string> firstChanges)
    {
        for (int escapes = 0; escapes < kMostEscapes; escapes++)
        {
            string front = await Front();
            if (front == screen) break;
            if (front == kHome) return;
            await game.Do(front == kClip ? kWholeClip : "key Escape");
            await game.Do(kPause);
        }
        if (await Front() != screen) return;
        List<string> news = [.. Snapshot.NewsIn(await AtRest(screen), mWhenOpened), .. TakeRecordChanges()];
        News.Add(($"{place} > back", news.Count > 0 ? news : ["as before"]));
        if (!await Sees(button)) return;
        var (_, changes) = await Run(screen, $"tap {button}");
        bool isSameAsFirst = changes.SequenceEqual(firstChanges);
        Note($"{place} > back > again", isSameAsFirst ? ["as before"] : changes);
    }

    /// <summary>Types into the text field that is being edited, and notes what changes. Returns false if there is none.</summary>
    async Task<bool> Write(string screen, string place)
    {
        foreach (string command in sWriting)
        {
            var before = await Look(screen);
            try { await game.Do(command); }
            catch (CommandRefusedException) { return false; }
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
        bool isOpen = (await game.State())["screens"]!.AsArray().GetValues<string>().Contains(screen);
        if (!isOpen) News.Add(($"{name} > Escape", ["closes", .. TakeRecordChanges()]));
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

    /// <summary>The button's path within the screen.</summary>
    static string Short(string screen, string button)
    {
        string start = $"/{screen}/";
        return button[(button.IndexOf(start, StringComparison.Ordinal) + start.Length)..];
    }

    /// <summary>If the button has opened a question, first closes it without an answer, then presses its negative button, and then the positive one.</summary>
    async Task Answer(string screen, string button, string place)
    {
        if (await Sees(kNo))
        {
            foreach (var (name, command) in sRefusals)
            {
                bool hasClosed = await Do(screen, command, $"{place} > {name}");
                if (!hasClosed) continue;
                bool isAskedAgain = await AskAgain();
                if (!isAskedAgain) return;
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

    /// <returns>Whether another screen is in front now.</returns>
    Task<bool> Press(string screen, string button, string place) => Do(screen, $"tap {button}", place);

    /// <summary>Runs the command, and notes what it has changed.</summary>
    /// <returns>Whether another screen is in front now.</returns>
    async Task<bool> Do(string screen, string command, string place)
    {
        var (hasOpened, changes) = await Run(screen, command);
        Note(place, changes);
        return hasOpened;
    }

    void Note(string place, List<string> changes)
    {
        if (changes.Count > 0) News.Add((place, changes));
    }

    /// <summary>Runs the command. Returns whether another screen is in front now, and what has changed; nothing if the command was refused.</summary>
    async Task<(bool HasOpened, List<string> Changes)> Run(string screen, string command)
    {
        var linesBefore = await Look(screen);
        string before = await Front();
        try { await game.Do(command); }
        catch (CommandRefusedException) { return (false, []); }
        await game.Do(kPause);
        string front = await Front();
        bool hasOpened = front != before;
        List<string> changes = hasOpened ? [$"opens {front}"] : [.. Snapshot.NewsIn(await Look(screen), linesBefore)];
        if (hasOpened && front != kClip)
        {
            var openedLines = await Look(front);
            if (openedLines.Count <= kMostNotedLines) changes.AddRange(openedLines);
        }
        changes.AddRange(TakeRecordChanges());
        return (hasOpened, changes);
    }

    /// <summary>
    /// Returns what the server has changed in the player's record since the last call of this method or of <see cref="Open"/>, whichever was later.
    /// </summary>
    public List<string> TakeRecordChanges()
    {
        var before = mLastRecord;
        mLastRecord = ReadRecord();
        return [.. Snapshot.NewsIn(mLastRecord, before).Select(fact => $"server {fact}")];
    }

    /// <summary>Opens the screen anew from home. Returns what it shows.</summary>
    async Task<List<string>> Open(string screen)
    {
        await game.Do("home");
        foreach (string command in SamplePlayer.SameMoment) await game.Do(command);
        await game.Do($"open {screen} {mSample}".TrimEnd());
        await game.Do("run 1");
        mLastRecord = ReadRecord();
        return await Look(screen);
    }

    async Task<bool> Sees(string button) => (await Nodes("")).Exists(node => ((string)node["path"]!).EndsWith(button, StringComparison.Ordinal));

    /// <summary>Paths of the buttons and text fields of the screen, without those that lead into a room, a match or a tutorial.</summary>
    async Task<List<string>> Buttons(string screen)
    {
        var usable = (await Nodes(screen)).Where(node => node["taps"] is not null || node["writes"] is not null);
        var paths = usable.Select(node => (string)node["path"]!).Distinct();
        return [.. paths.Where(path => !sWaysOut.Any(path.EndsWith))];
    }

    /// <summary>The visible nodes of the screen, or of all screens if the name is empty. None if the screen has closed.</summary>
    async Task<List<JsonNode>> Nodes(string screen)
    {
        try { return [.. (await game.Do($"tree {screen}".TrimEnd()))["nodes"]!.AsArray().OfType<JsonNode>()]; }
        catch (InvalidOperationException) { return []; }
    }

    /// <summary>What the screen shows, without what differs each time; nothing if it has closed.</summary>
    public async Task<List<string>> Look(string screen)
    {
        try
        {
            var lines = (await game.Do($"told {screen}"))["told"]!.AsArray().GetValues<string>();
            return [.. lines.Where(line => !sRandom.IsMatch(line)).Select(line => sMoving.Replace(line, ""))];
        }
        catch (InvalidOperationException) { return []; }
    }

    /// <summary>What the screen shows once that no longer changes.</summary>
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
    List<string> ReadRecord()
    {
        List<string> facts = [];
        var record = StoredRecord.Read(data).AsObject().Where(part => notesAll || !sUpdatedLater.Contains(part.Key));
        foreach (var (name, part) in record) Note(name, part);
        return facts;

        void Note(string place, JsonNode? fact)
        {
            switch (fact)
            {
                case JsonObject parts:
                    foreach (var (name, part) in parts) Note($"{place}.{name}", part);
                    break;
                case JsonArray list:
                    foreach (var item in list) facts.Add($"{place}: {WithoutRandomParts(item)}");
                    break;
                default:
                    if (!sRandom.IsMatch(place)) facts.Add($"{place}: {fact}");
                    break;
            }
        }

        static string WithoutRandomParts(JsonNode? item)
        {
            string text = item?.ToJsonString() ?? "";
            return sRandomPart.Replace(text, "");
        }
    }

    /// <summary>Matches lines of a screen, and names of values in the player's record, that differ on each run.</summary>
    [GeneratedRegex(
        @"^(PlayerId|KeyText|Invitation|Caret|Left|TimeLeft|Time|Timer|Seconds|Progress|Burnt|Sent)\b" + // differ for each player or computer, or are clocks
        "|/tmp/" + // paths of temporary files
        @"|^[^:]+:( (angle|alpha) [-\d.]+,?)+$")] // nodes that only turn or fade
    private static partial Regex sRandom { get; }

    /// <summary>Matches parts of a line that depend on the exact frame. They can differ between two runs, since a response may arrive a frame later.</summary>
    [GeneratedRegex(
        @"(,|:) (angle|alpha) [-\d.]+" + // how far a node has turned or faded
        @"|\d+s\b" + // seconds
        @"|( : )?\d+ms\b")] // milliseconds
    private static partial Regex sMoving { get; }

    [GeneratedRegex(@"\d+")]
    private static partial Regex sNumber { get; }

    /// <summary>Fields that differ each time, in the JSON of a list's item.</summary>
    [GeneratedRegex("""
        "(Id|Order|Expires|RoomMatchId|Token|Answer)":("[^"]*"|\d+),?
        """)]
    private static partial Regex sRandomPart { get; }
}
