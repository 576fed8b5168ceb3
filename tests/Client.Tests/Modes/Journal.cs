using System.Globalization;
using System.Numerics;
using Engine;
using Protocol.Rooms;
using Quorrels;

namespace Client.Tests;

/// <summary>
/// What somebody would write down who looks over a player's shoulder: after each step all that appears, changes or goes, what is heard,
/// and what the room is told. The book that was kept last time says what is right.
/// </summary>
sealed class Journal : IDisposable
{
    /// <summary>Set to write the books anew, when something is meant to be told differently from now on.</summary>
    const string kRecords = "QUORRELS_RECORD";

    /// <summary>The house itself is no news, and other tests read these screens; nor is it where the player is ten times a second.</summary>
    static readonly string[] sNoNews =
        ["Map/", "Pipes/", "Resources/", "Toast", "Hud/Connection", "GameMapDownloader", "Screens/Root/SettingScreen/"];
    static readonly string[] sNotTold = [RoomSendCommands.UPDATE_POSITION, RoomSendCommands.LATENCY_UPDATE, RoomSendCommands.GAME_INIT];

    const float kPlace = 10;
    const string kScreens = "Screens/Root/", kTrail = "Trail/Mark";

    /// <summary>Numbers that a hundredth of a second more or less may change, and by how much.</summary>
    static readonly Dictionary<string, float> sSlack = new()
    {
        ["angle"] = 6,
        ["fill"] = 0.06f,
        ["alpha"] = 0.06f,
        ["full"] = 0.11f,
        ["runs"] = 0.4f,
        ["stands"] = 0.5f,
        ["at"] = 11,
        ["turned"] = 11,
        // the force and the angle of a marble
        ["{fr:"] = 50,
        ["ag:"] = 6,
    };

    readonly string mFile;
    readonly List<string> mLines = [];
    readonly SortedSet<string> mHeard = new(StringComparer.Ordinal);
    readonly List<string> mTold = [];

    /// <summary>Also of what is out of sight just now.</summary>
    readonly Dictionary<string, string[]> mLooked = [];
    Dictionary<string, string[]> mSeen = [];

    public Journal(string name)
    {
        mFile = Path.Combine(GameFolders.Content, "../tests/Client.Tests/Modes/Journals", $"{name}.txt");
        SoundSource.Heard = (clip, _) =>
        {
            // one of several at random
            if (!clip.Name.StartsWith("Room_", StringComparison.Ordinal)) mHeard.Add(clip.Name.TrimEnd("0123456789_".ToCharArray()));
        };
        var sfs = GameManager.GetInstance().SFS;
        sfs.traceSent = (cmd, data) =>
        {
            bool isRoutine = cmd == AcsContract.COMPUPDATE && data.GetText("t") is Types.POSITION or Types.UPDATABLE_LATENCY;
            if (!isRoutine && !sNotTold.Contains(cmd)) mTold.Add($"{cmd} {data}");
            // everybody hears of it, also who has told it
            if (cmd == RoomSendCommands.RELAY_ANIMATION) App.Post(() => sfs.OnServerResponse(RoomHandleCommands.RELAY_ANIMATION, data));
        };
    }

    public void Dispose() => SoundSource.Heard = null;

    public void Note(string step)
    {
        mLines.Add($"# {step}");
        var before = mSeen;
        mSeen = Look();
        mLines.AddRange(before.Keys.Where(path => !mSeen.ContainsKey(path) && mSeen.ContainsKey(Above(path))).Select(path => $"{path} is gone"));
        foreach (var (path, looks) in mSeen.ToList())
        {
            if (before.TryGetValue(path, out string[]? last) && IsSame(last, looks))
            {
                mSeen[path] = last;
                continue;
            }
            string[]? known = mLooked.GetValueOrDefault(path);
            mLooked[path] = looks;
            if (known is not null && known.SequenceEqual(looks))
            {
                // what comes back with all below it is one line
                if (before.ContainsKey(Above(path))) mLines.Add($"{path} is back");
            }
            else if (NewsIn(looks, known ?? []) is [_, ..] news) mLines.Add($"{path} {string.Join(", ", news)}");
            else if (path.StartsWith(kScreens, StringComparison.Ordinal) && Above(path) + '/' == kScreens) mLines.Add($"{path} opens");
        }
        mLines.AddRange(mHeard.Select(sound => $"heard {sound}"));
        mLines.AddRange(mTold.Select(told => $"told {told}"));
        mHeard.Clear();
        mTold.Clear();
    }

    /// <summary>Nothing may differ from the book.</summary>
    public void Close()
    {
        if (Environment.GetEnvironmentVariable(kRecords) is { Length: > 0 }) File.WriteAllLines(mFile, mLines);
        string[] book = File.ReadAllLines(mFile);
        for (int line = 0; line < Math.Max(book.Length, mLines.Count); line++)
        {
            string? meant = book.ElementAtOrDefault(line), found = mLines.ElementAtOrDefault(line);
            Assert.True(meant is not null && found is not null && IsSame(meant.Split(", "), found.Split(", ")), $"""
                {Path.GetFileName(mFile)}, {mLines.Take(line).LastOrDefault(step => step.StartsWith('#'))}
                meant: {meant}
                is:    {found}
                If that is right from now on: ./test --record Journal
                """);
        }
    }

    /// <summary>What is told already is not told again, so that another colour is one other line; but numbers with slack may have moved.</summary>
    static string[] NewsIn(string[] looks, string[] known) =>
    [
        .. looks.Where(fact => !known.Contains(fact) || sSlack.ContainsKey(NameOf(fact))),
        .. known.Select(NameOf).Except(looks.Select(NameOf)).Select(name => $"{name} no more"),
    ];

    static string NameOf(string fact) => fact[0] == '"' ? "text" : fact.Split(' ')[0];

    static bool IsSame(string[] facts, string[] others) => facts.Length == others.Length
        && facts.Zip(others).All(pair => pair.First == pair.Second || IsNear(pair.First.Split(' '), pair.Second.Split(' ')));

    /// <summary>Behind the last name of such a number all are as good as equal.</summary>
    static bool IsNear(string[] one, string[] other)
    {
        int name = Array.FindLastIndex(one, sSlack.ContainsKey);
        if (name < 0 || one.Length != other.Length || !one.Take(name + 1).SequenceEqual(other.Take(name + 1))) return false;
        return one.Zip(other).Skip(name + 1).All(pair => float.TryParse(pair.First, CultureInfo.InvariantCulture, out float a)
            && float.TryParse(pair.Second, CultureInfo.InvariantCulture, out float b) && MathF.Abs(a - b) <= sSlack[one[name]]);
    }

    static string Above(string path) => path.LastIndexOf('/') is > 0 and var end ? path[..end] : "";

    static Dictionary<string, string[]> Look()
    {
        Dictionary<string, string[]> seen = new() { [""] = [] };
        var names = new Dictionary<Node, string>();
        foreach (var node in Elements.Visible())
        {
            // twins are told apart by their number
            string path = node.Parent is { } parent ? $"{names[parent]}/{node.Name}" : node.Name, name = path;
            for (int twin = 2; seen.ContainsKey(name); twin++) name = $"{path}:{twin}";
            names[node] = name;
            seen[name] = LooksOf(node);
        }
        var doors = names.Where(named => named.Key.Get<PrisonDoor>() is not null && named.Key.Get<Skeleton>()?.Playing() is not null)
            .Select(named => named.Value).ToHashSet();
        foreach (string path in seen.Keys.Where(path => !IsNews(path) && !doors.Contains(path)).ToList()) seen.Remove(path);
        // the window's own cursor is no part of the picture
        seen["Pointer"] = Pointer.Picture is { Length: > 0 } picture ? [picture] : [];
        return seen;
    }

    /// <summary>Of a trail one mark is enough: the first and the last come and go.</summary>
    static bool IsNews(string path) => path.StartsWith(kTrail, StringComparison.Ordinal)
        ? path == $"{kTrail}:2"
        : !Array.Exists(sNoNews, place => path.StartsWith(place, StringComparison.Ordinal));

    static string[] LooksOf(Node node)
    {
        if (node.GetAbove<KeyCap>() is not null) return [];
        // it swings, or tells how fast this computer is
        if (node.Name == "BannerText") return ["says one of several words"];
        if (node.Name is "LatencyText" || (node.Name == "Clock" && node.Parent?.Name == "Timer")) return [];
        if (node.Parent?.Name == "PingPill") return [];
        // it does as it likes
        if (node.GetAbove<PetController>() is not null) return node.Get<Graphic>() is null ? [] : ["is there"];
        var facts = Appearance.Of(node);
        if (node.Get<Button>() is null) facts.Remove("style");
        // it breathes
        if (node.Name == "PowerGlow") facts.Remove("alpha");
        if ((string?)facts["wears"] == "default") facts.Remove("wears");
        if (node.Get<Skeleton>() is { Data: not null } figure)
        {
            facts["plays"] = figure.Playing()?.Clip;
            if (figure.ScaleX < 0) facts["looks"] = "right";
        }
        if (node.Get<Arena.Bar>() is { Shown: true } bar)
        {
            facts["full"] = Math.Round(bar.Value, 1);
            if (bar.Parts > 1) facts["parts"] = bar.Parts;
        }
        // what somebody in a fight suffers or enjoys as long as it lasts
        if (node.Get<Particles>() is { IsEmitting: true } && node.GetAbove<PWPlayerController>() is not null) facts["flies"] = "on and on";
        // a mark on a map
        if (node.Parent?.Name is "MapPicture" or "Plan")
        {
            facts["angle"] ??= 0;
            facts["at"] = $"{Rounded(node.Position.X)} {Rounded(node.Position.Y)}";
        }
        if (node.Get<Arena.StandingPicture>() is { Turned: not 0 } part) facts["turned"] = Rounded(part.Turned % 360);
        if (node.Get<Camera>() is { } camera) facts["sees"] = string.Create(CultureInfo.InvariantCulture, $"{camera.Size:0.#}");
        if (node.Get<Arena.FollowCamera>()?.Target is { } followed) facts["follows"] = followed.Node.Name;
        if (node.Get<Body>() is { Velocity: var speed } && speed.Length() > 0.05f) facts["runs"] = Written(speed);
        else if (StandsOnItsFeet(node)) facts["stands"] = Written(node.WorldPosition);
        // a giant, or a ghost
        if (node.Get<PWPlayerController>() is not null && MathF.Abs(node.Scale.Y - 1) > 0.05f) facts["tall"] = Math.Round(node.Scale.Y, 1);
        return [.. facts.Select(fact => fact.Key == "text" ? $"\"{fact.Value}\"".ReplaceLineEndings(" / ") : $"{fact.Key} {fact.Value}")];
    }

    static bool StandsOnItsFeet(Node node) =>
        node.Get<ClassicFigure>() is not null || node.Get<DPGPlayerController>() is not null || node.Get<PWPlayerController>() is not null
        || node.Get<AcsLobbyPlayerController>() is not null;

    static string Written(Vector2 place) => string.Create(CultureInfo.InvariantCulture, $"{place.X:0.#} {place.Y:0.#}");

    static float Rounded(float place) => MathF.Round(place / kPlace) * kPlace;
}
