using System.Globalization;
using System.Numerics;
using Engine;
using Protocol;
using Protocol.Rooms;
using Quorrels;

namespace Client.Tests;

/// <summary>
/// Records each step of a test: what appears, changes or disappears on the screen, which sounds play, and what the client sends to the room. At the end the
/// steps are compared with those in the file that was recorded before. Also returns the player's animations to the client, as a real room does.
/// </summary>
sealed class Journal : IDisposable
{
    /// <summary>If this environment variable is set, tests write their files anew.</summary>
    const string kRecordVariable = "QUORRELS_RECORD";

    /// <summary>Beginnings of paths that aren't recorded. Some prison doors below "Map/" are the exception.</summary>
    static readonly string[] sIgnoredPaths =
        ["Map/", "Pipes/", "Resources/", "Toast", "Hud/Connection", "GameMapDownloader", "Screens/Root/SettingScreen/"];

    /// <summary>Commands to the room that aren't recorded, such as the player's position.</summary>
    static readonly string[] sIgnoredCommands = [RoomSendCommands.UPDATE_POSITION, RoomSendCommands.LATENCY_UPDATE, RoomSendCommands.GAME_INIT];

    const float kRounding = 10;
    const string kScreens = "Screens/Root", kTrail = "Trail/Mark";

    /// <summary>Facts with numbers that depend on the exact moment, and how much these may differ.</summary>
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
        // Force and angle of a thrown marble. They are recorded as the client sends them: told R-TMRB {fr: 987.8, ag: 70, td: -1}
        ["{fr:"] = 50,
        ["ag:"] = 6,
    };

    readonly string mFile;
    readonly List<string> mLines = [];
    readonly SortedSet<string> mSounds = new(StringComparer.Ordinal);
    readonly List<string> mSent = [];

    /// <summary>The looks of each node when they were last recorded, by its path. Contains all nodes that have ever been visible.</summary>
    readonly Dictionary<string, string[]> mRecordedLooks = [];

    /// <summary>Paths of the nodes that were visible at the last step.</summary>
    HashSet<string> mVisible = [];

    public Journal(string name)
    {
        mFile = Path.Combine(GameFolders.Content, "../tests/Client.Tests/Modes/Journals", $"{name}.txt");
        SoundSource.Heard = (clip, _) =>
        {
            bool isRoomAmbience = clip.Name.StartsWith("Room_", StringComparison.Ordinal);
            if (isRoomAmbience) return;
            // Numbered clips are variants, of which one is played at random.
            mSounds.Add(clip.Name.TrimEnd("0123456789_".ToCharArray()));
        };
        var sfs = GameManager.GetInstance().SFS;
        sfs.traceSent = (cmd, data) =>
        {
            RecordSent(cmd, data);
            // The room also sends emotes, hiding and searching to the player who caused them.
            if (cmd == RoomSendCommands.RELAY_ANIMATION) App.Post(() => sfs.OnServerResponse(RoomHandleCommands.RELAY_ANIMATION, data));
        };
    }

    public void Dispose() => SoundSource.Heard = null;

    void RecordSent(string cmd, KeyValues data)
    {
        bool isRoutine = cmd == AcsContract.COMPUPDATE && data.GetText("t") is Types.POSITION or Types.UPDATABLE_LATENCY;
        if (!isRoutine && !sIgnoredCommands.Contains(cmd)) mSent.Add($"{cmd} {data}");
    }

    public void RecordStep(string step)
    {
        mLines.Add($"# {step}");
        var visibleBefore = mVisible;
        var seen = Look();
        mVisible = [.. seen.Keys];
        // If a node disappears with everything below it, one line is enough.
        var gone = visibleBefore.Where(path => !mVisible.Contains(path) && mVisible.Contains(Above(path)));
        mLines.AddRange(gone.Select(path => $"{path} is gone"));
        foreach (var (path, looks) in seen) RecordChange(path, looks, visibleBefore);
        mLines.AddRange(mSounds.Select(sound => $"heard {sound}"));
        mLines.AddRange(mSent.Select(sent => $"told {sent}"));
        mSounds.Clear();
        mSent.Clear();
    }

    /// <summary>
    /// Records the looks of a visible node if they have changed or the node has just appeared. Adds a line about it, unless the node has only reappeared
    /// together with its parent or has nothing to describe.
    /// </summary>
    void RecordChange(string path, string[] looks, HashSet<string> visibleBefore)
    {
        bool wasVisible = visibleBefore.Contains(path);
        string[]? recorded = mRecordedLooks.GetValueOrDefault(path);
        // Small changes don't replace the recorded looks, so that many of them add up to one that is recorded.
        if (wasVisible && IsSame(recorded!, looks)) return;
        mRecordedLooks[path] = looks;

        bool isBackUnchanged = !wasVisible && recorded is not null && recorded.SequenceEqual(looks);
        if (isBackUnchanged)
        {
            // If a node comes back with everything below it, one line is enough.
            bool wasParentVisible = visibleBefore.Contains(Above(path));
            if (wasParentVisible) mLines.Add($"{path} is back");
            return;
        }
        string[] changes = ChangesIn(looks, recorded ?? []);
        bool isScreen = Above(path) == kScreens;
        if (changes.Length > 0) mLines.Add($"{path} {string.Join(", ", changes)}");
        // A new node without looks, such as one that only contains others, is worth a line only if it is a screen.
        else if (isScreen) mLines.Add($"{path} opens");
    }

    /// <summary>Compares all steps with the recorded file and fails at the first difference. When recording, writes the file first.</summary>
    public void Close()
    {
        if (Environment.GetEnvironmentVariable(kRecordVariable) is { Length: > 0 }) File.WriteAllLines(mFile, mLines);
        string[] recorded = File.ReadAllLines(mFile);
        for (int line = 0; line < Math.Max(recorded.Length, mLines.Count); line++)
        {
            string? expected = recorded.ElementAtOrDefault(line), actual = mLines.ElementAtOrDefault(line);
            bool isAsRecorded = expected is not null && actual is not null && IsSame(expected.Split(", "), actual.Split(", "));
            string? step = mLines.Take(line).LastOrDefault(earlier => earlier.StartsWith('#'));
            Assert.True(isAsRecorded, $"""
                {Path.GetFileName(mFile)}, {step}
                meant: {expected}
                is:    {actual}
                If that is right from now on: ./test --record Journal
                """);
        }
    }

    /// <summary>
    /// Facts that are new or have changed, and names of facts that have gone. Facts with slack are always included, since they may have changed a little in
    /// one run of the test and not at all in another.
    /// </summary>
    static string[] ChangesIn(string[] looks, string[] known) =>
    [
        .. looks.Where(fact => !known.Contains(fact) || sSlack.ContainsKey(NameOf(fact))),
        .. known.Select(NameOf).Except(looks.Select(NameOf)).Select(name => $"{name} no more"),
    ];

    static string NameOf(string fact) => fact[0] == '"' ? "text" : fact.Split(' ')[0];

    static bool IsSame(string[] facts, string[] others) => facts.Length == others.Length
        && facts.Zip(others).All(pair => pair.First == pair.Second || IsNear(pair.First.Split(' '), pair.Second.Split(' ')));

    /// <summary>Whether two facts differ only in their numbers, and by no more than <see cref="sSlack"/> allows.</summary>
    static bool IsNear(string[] one, string[] other)
    {
        // In a recorded line, the name of the first fact comes after the path.
        int nameAt = Array.FindLastIndex(one, sSlack.ContainsKey);
        if (nameAt < 0 || one.Length != other.Length) return false;
        bool beginAlike = one.Take(nameAt + 1).SequenceEqual(other.Take(nameAt + 1));
        if (!beginAlike) return false;
        float slack = sSlack[one[nameAt]];
        return one.Zip(other).Skip(nameAt + 1).All(pair => IsWithin(slack, pair.First, pair.Second));
    }

    /// <summary>Whether both texts are numbers that differ by no more than the slack.</summary>
    static bool IsWithin(float slack, string one, string other)
    {
        if (!float.TryParse(one, CultureInfo.InvariantCulture, out float a)) return false;
        if (!float.TryParse(other, CultureInfo.InvariantCulture, out float b)) return false;
        return MathF.Abs(a - b) <= slack;
    }

    /// <summary>Path of the parent; empty for a node at the top.</summary>
    static string Above(string path)
    {
        int end = path.LastIndexOf('/');
        return end > 0 ? path[..end] : "";
    }

    static Dictionary<string, string[]> Look()
    {
        // The empty path stands for the parent of the nodes at the top.
        Dictionary<string, string[]> seen = new() { [""] = [] };
        var paths = new Dictionary<Node, string>();
        foreach (var node in Elements.Visible())
        {
            string pathWithoutNumber = node.Parent is { } parent ? $"{paths[parent]}/{node.Name}" : node.Name;
            string path = pathWithoutNumber;
            // Nodes with the same path are numbered.
            for (int number = 2; seen.ContainsKey(path); number++) path = $"{pathWithoutNumber}:{number}";
            paths[node] = path;
            seen[path] = LooksOf(node);
        }
        // Of the map, only prison doors that play an animation are recorded.
        HashSet<string> animatedDoors = [];
        foreach (var (node, path) in paths)
        {
            bool isDoor = node.Get<PrisonDoor>() is not null;
            if (isDoor && node.Get<Skeleton>()?.Playing() is not null) animatedDoors.Add(path);
        }
        foreach (string path in seen.Keys.ToList())
        {
            if (!IsRecorded(path) && !animatedDoors.Contains(path)) seen.Remove(path);
        }
        // The window draws the mouse pointer, so it isn't among the nodes.
        seen["Pointer"] = Pointer.Picture is { Length: > 0 } picture ? [picture] : [];
        return seen;
    }

    /// <summary>Whether nodes with this path are recorded. Of a trail, only the second mark is, since the first and the last fade in and out.</summary>
    static bool IsRecorded(string path) => path.StartsWith(kTrail, StringComparison.Ordinal)
        ? path == $"{kTrail}:2"
        : !Array.Exists(sIgnoredPaths, place => path.StartsWith(place, StringComparison.Ordinal));

    static string[] LooksOf(Node node)
    {
        if (node.GetAbove<KeyCap>() is not null) return [];
        // The banner shows random words. The clock swings, and the latency depends on this computer.
        if (node.Name == "BannerText") return ["says one of several words"];
        if (node.Name is "LatencyText" || (node.Name == "Clock" && node.Parent?.Name == "Timer")) return [];
        if (node.Parent?.Name == "PingPill") return [];
        // Pets move at random.
        if (node.GetAbove<PetController>() is not null) return node.Get<Graphic>() is null ? [] : ["is there"];
        var facts = Appearance.Of(node);
        // A style is recorded only for buttons, where it shows for example which of two is chosen.
        if (node.Get<Button>() is null) facts.Remove("style");
        // The power glow pulses.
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
        // Lasting effects on a player of a shooter match.
        if (node.Get<Particles>() is { IsEmitting: true } && node.GetAbove<PWPlayerController>() is not null) facts["flies"] = "on and on";
        // A mark on a map. Its angle is recorded even if it is 0, since it may differ a little in the next run.
        if (node.Parent?.Name is "MapPicture" or "Plan")
        {
            facts["angle"] ??= 0;
            facts["at"] = $"{Rounded(node.Position.X)} {Rounded(node.Position.Y)}";
        }
        if (node.Get<Arena.StandingPicture>() is { Turned: not 0 } part) facts["turned"] = Rounded(part.Turned % 360);
        if (node.Get<Camera>() is { } camera) facts["sees"] = string.Create(CultureInfo.InvariantCulture, $"{camera.Size:0.#}");
        if (node.Get<Arena.FollowCamera>()?.Target is { } followed) facts["follows"] = followed.Node.Name;
        if (node.Get<Body>() is { Velocity: var speed } && speed.Length() > 0.05f) facts["runs"] = Format(speed);
        else if (StandsOnItsFeet(node)) facts["stands"] = Format(node.WorldPosition);
        // Giants and ghosts have another size.
        if (node.Get<PWPlayerController>() is not null && MathF.Abs(node.Scale.Y - 1) > 0.05f) facts["tall"] = Math.Round(node.Scale.Y, 1);
        return [.. facts.Select(fact => Describe(fact.Key, $"{fact.Value}"))];
    }

    static string Describe(string name, string value) => name == "text" ? $"\"{value}\"".ReplaceLineEndings(" / ") : $"{name} {value}";

    static bool StandsOnItsFeet(Node node) =>
        node.Get<ClassicFigure>() is not null || node.Get<DPGPlayerController>() is not null || node.Get<PWPlayerController>() is not null
        || node.Get<AcsLobbyPlayerController>() is not null;

    static string Format(Vector2 place) => string.Create(CultureInfo.InvariantCulture, $"{place.X:0.#} {place.Y:0.#}");

    static float Rounded(float place) => MathF.Round(place / kRounding) * kRounding;
}
