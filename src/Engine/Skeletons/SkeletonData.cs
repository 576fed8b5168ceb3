using System.Text.Json;

namespace Engine;

/// <summary>The data of a skeleton: bones, slots and clips, shared by all figures that use it.</summary>
public class SkeletonData
{
    /// <param name="Parent">Index of the bone on which this one hangs; -1 for none.</param>
    /// <param name="Stiff">True if the bone isn't scaled with its parent.</param>
    internal sealed record BoneData(string Name, int Parent, float X, float Y, float Angle, bool Stiff);

    /// <param name="Part">The part that the slot shows unless a clip changes it; empty for none.</param>
    /// <param name="With">Part to which the slot belongs, such as the hat for a hat's shadow. Both are taken from the same skin. Empty for none.</param>
    internal sealed record SlotData(string Name, int Bone, string Part, string With, float Alpha);

    /// <summary>A bone that is rotated and stretched so that its end comes to a target: a leg to the shoe, the far arm to the gun.</summary>
    /// <param name="Hand">A bone that takes over the angle of the target; -1 for none.</param>
    /// <param name="Max">Largest factor by which the bone is stretched.</param>
    /// <param name="Mix">How far the bone follows the target unless a clip changes that, from 0 to 1.</param>
    internal sealed record ReachData(string Name, int Bone, float Length, int Target, int Hand, float Max, float Mix);

    /// <summary>How a figure aims: some bones follow a share of the angle, then one is rotated until another points in the right direction.</summary>
    /// <param name="PointingBone">The bone that has to point in the direction of the aim.</param>
    internal sealed record AimData(string Name, int RotatedBone, int PointingBone, (int Bone, float Share)[] Share)
    {
        /// <summary>Drawing order of the slots while the figure aims steeply up; null for the usual order.</summary>
        public int[]? Raised { get; init; }
    }

    /// <summary>The start values of a <see cref="PathConstraint"/>, the bones that it places, and those through which its line runs.</summary>
    internal sealed record PathData(string Name, int[] Bones, int[] Through, float Position, float Spacing, float Rotate, float Translate);

    internal sealed record PointData(int Bone, float X, float Y);

    /// <summary>Value of <see cref="Unit"/> for skeletons that don't set it.</summary>
    const float kUsualUnit = 108;

    /// <summary>Value of <see cref="ReachData.Max"/> for bones that don't set it.</summary>
    const float kUsualMaxStretch = 9;

    // in the order of the numbers in Pose.Bones
    static readonly string[] sChannels = ["rot", "x", "y", "sx", "sy"];

    readonly Dictionary<string, Clip> mClips = [];
    readonly Dictionary<string, string> mSkins = [];
    readonly Dictionary<string, PointData> mPoints;
    readonly Dictionary<string, int> mBones;
    string[]? mSkinFiles;

    SkeletonData(string name, string folder)
    {
        Name = name;
        Folder = folder;
        mPoints = [];
        mBones = [];
    }

    /// <summary>Makes a copy of a skeleton. <see cref="Read"/> then replaces some of the copy's skins and clips.</summary>
    SkeletonData(string name, SkeletonData like)
    {
        Name = name;
        Folder = like.Folder;
        mPoints = like.mPoints;
        mBones = like.mBones;
        mClips = new(like.mClips);
        mSkins = new(like.mSkins);
        Height = like.Height;
        Unit = like.Unit;
        FacesRight = like.FacesRight;
        IsCentered = like.IsCentered;
        Bones = like.Bones;
        SlotList = like.SlotList;
        Reaches = like.Reaches;
        Aims = like.Aims;
        Paths = like.Paths;
        Faces = like.Faces;
    }

    public string Name { get; }
    public string[] Clips => [.. mClips.Keys];
    public string[] Skins => [.. mSkinFiles ??= FindSkinFiles()];

    /// <summary>Height from the feet to the top of the head, in the skeleton's own units.</summary>
    public float Height { get; private set; }

    /// <summary>Folder with the skins.</summary>
    internal string Folder { get; }

    /// <summary>Number of skeleton units in one world unit.</summary>
    internal float Unit { get; private set; } = kUsualUnit;
    internal bool FacesRight { get; private set; }

    /// <summary>True if the origin is the centre of the figure instead of the floor.</summary>
    internal bool IsCentered { get; private set; }
    internal BoneData[] Bones { get; private set; } = [];
    internal SlotData[] SlotList { get; private set; } = [];
    internal ReachData[] Reaches { get; private set; } = [];
    internal AimData[] Aims { get; private set; } = [];
    internal PathData[] Paths { get; private set; } = [];

    /// <summary>Parts with which clips replace the usual part of a slot, such as other eyes, mouths and hands.</summary>
    internal (int Slot, string Part)[] Faces { get; private set; } = [];

    public bool Has(string clip) => mClips.ContainsKey(clip);
    public bool HasBone(string name) => mBones.ContainsKey(name);

    /// <summary>Length of a clip in seconds; 0 if there is none of that name.</summary>
    public float LengthOf(string clip) => mClips.TryGetValue(clip, out var found) ? found.Length : 0;

    internal Clip? Clip(string name) => mClips.GetValueOrDefault(name);
    internal int BoneAt(string name) => mBones.GetValueOrDefault(name, -1);

    internal int AimAt(string name)
    {
        for (int i = 0; i < Aims.Length; i++)
            if (Aims[i].Name == name) return i;
        return -1;
    }

    internal PointData? Point(string name) => mPoints.GetValueOrDefault(name);

    /// <summary>Name of a skin's file, which may differ from that of the skin.</summary>
    internal string SkinFile(string skin) => mSkins.GetValueOrDefault(skin, skin);

    internal static SkeletonData Read(string file)
    {
        using var json = JsonDocument.Parse(File.ReadAllText(file));
        var root = json.RootElement;
        var name = Path.GetFileNameWithoutExtension(file);
        if (!root.TryGetProperty("like", out var like))
        {
            var own = new SkeletonData(name, folder: Path.ChangeExtension(file, null));
            own.ReadBody(root);
            return own;
        }
        var source = Path.Combine(Path.GetDirectoryName(file)!, like.GetString() + ".json");
        var original = SkeletonFiles.ReadOrWait(source) ?? throw new FormatException($"{name}: {source} can't be read");
        var result = new SkeletonData(name, original);
        if (root.TryGetProperty("skins", out var skins))
            foreach (var skin in skins.EnumerateObject()) result.mSkins[skin.Name] = skin.Value.GetString()!;
        if (root.TryGetProperty("clips", out var clips))
        {
            // All are looked up before the first one is replaced, since clips may swap their names.
            var renamed = clips.EnumerateObject().Select(c => (c.Name, result.mClips[c.Value.GetString()!])).ToArray();
            foreach (var (newName, clip) in renamed) result.mClips[newName] = clip;
        }
        return result;
    }

    string[] FindSkinFiles()
    {
        if (!Directory.Exists(Folder)) return [];
        var names = Directory.EnumerateFiles(Folder, "*.svg").Select(file => Path.GetFileNameWithoutExtension(file));
        return [.. names.Order(StringComparer.Ordinal)];
    }

    void ReadBody(JsonElement root)
    {
        FacesRight = Text(root, "faces") == "right";
        IsCentered = root.TryGetProperty("middle", out var middle) && middle.GetBoolean();
        Height = Number(root, "height");
        Unit = Number(root, "unit", absent: kUsualUnit);
        var bones = new List<BoneData>();
        foreach (var bone in root.GetProperty("bones").EnumerateArray())
        {
            int parent = OptionalBone(bone, "parent");
            mBones[Text(bone, "name")] = bones.Count;
            bones.Add(new(Text(bone, "name"), parent, Number(bone, "x"), Number(bone, "y"), Number(bone, "angle"), IsSet(bone, "stiff")));
        }
        Bones = [.. bones];
        SlotList = [.. root.GetProperty("slots").EnumerateArray()
            .Select(s => new SlotData(Text(s, "name"), FindBone(Text(s, "bone")), Text(s, "part"), Text(s, "with"), Number(s, "alpha", absent: 1)))];
        Reaches = [.. All(root, "reach").Select(r => new ReachData(
            Text(r, "name"), FindBone(Text(r, "bone")), Number(r, "length"), FindBone(Text(r, "target")), OptionalBone(r, "hand"),
            Number(r, "max", absent: kUsualMaxStretch), Number(r, "mix")))];
        Aims = [.. All(root, "aims").Select(ReadAim)];
        Paths = [.. All(root, "paths").Select(p => new PathData(
            Text(p, "name"), BonesIn(p, "bones"), BonesIn(p, "through"), Number(p, "position"), Number(p, "spacing"), Number(p, "rotate", absent: 1),
            Number(p, "translate", absent: 1)))];
        foreach (var point in All(root, "points")) mPoints[Text(point, "name")] = new(FindBone(Text(point, "bone")), Number(point, "x"), Number(point, "y"));
        var aliases = new List<(string Name, string As)>();
        foreach (var clip in root.GetProperty("animations").EnumerateObject())
        {
            if (clip.Value.ValueKind == JsonValueKind.String) aliases.Add((clip.Name, clip.Value.GetString()!));
            else mClips[clip.Name] = ReadClip(clip.Name, clip.Value);
        }
        foreach (var (name, other) in aliases) mClips[name] = mClips[other];
        var faces = from clip in mClips.Values
                    from change in clip.Parts
                    where SlotList[change.Slot].Part != ""
                    from part in change.Keys.Values
                    select (change.Slot, part);
        Faces = [.. faces.Distinct()];
    }

    AimData ReadAim(JsonElement aim)
    {
        var share = aim.GetProperty("share").EnumerateObject().Select(s => (FindBone(s.Name), s.Value.GetSingle()));
        return new(Text(aim, "name"), FindBone(Text(aim, "turns")), FindBone(Text(aim, "points")), [.. share]) { Raised = RaisedOrder(aim) };
    }

    /// <summary>Reads the drawing order in which a raised weapon lies behind the head; null if the aim has none.</summary>
    int[]? RaisedOrder(JsonElement aim)
    {
        if (!aim.TryGetProperty("raised", out var names)) return null;
        int[] moved = [.. names.EnumerateArray().Select(n => FindSlot(n.GetString()!))];
        int slotInFront = FindSlot(Text(aim, "behind"));
        var rest = Enumerable.Range(0, SlotList.Length).Except(moved).ToArray();
        // Slots are drawn from back to front, so the moved ones come right before the slot that hides them.
        return [.. rest.Where(i => i < slotInFront), .. moved, .. rest.Where(i => i >= slotInFront)];
    }

    Clip ReadClip(string name, JsonElement clip)
    {
        float length = Number(clip, "length"), loopFrom = Number(clip, "loopFrom");
        // Only bones may move smoothly from the last key to the first, and only if the clip is repeated from its start.
        bool loops = IsSet(clip, "loop") && loopFrom == 0;
        List<(int Slot, StepTrack<string> Keys)> parts = [];
        List<(int Slot, KeyTrack Keys)> alphas = [];
        List<(int Slot, StepTrack<Color> Keys)> tints = [];
        foreach (var slot in Properties(clip, "slots"))
            foreach (var track in slot.Value.EnumerateObject())
            {
                int index = FindSlot(slot.Name);
                if (track.Name == "part") parts.Add((index, new(track.Value, string.Intern)));
                else if (track.Name == "alpha") alphas.Add((index, new(track.Value, length, loops: false)));
                else if (track.Name == "tint") tints.Add((index, new(track.Value, ReadTint)));
            }
        return new()
        {
            Name = name,
            Length = length,
            LoopFrom = loopFrom,
            Mix = Number(clip, "mix", absent: .1f),
            Stride = Number(clip, "stride"),
            Adds = IsSet(clip, "add"),
            Bones = ReadBoneTracks(clip, length, loops),
            Parts = [.. parts],
            Alphas = [.. alphas],
            Tints = [.. tints],
            Reaches = [.. Properties(clip, "reach").Select(r => (FindReach(r.Name), new KeyTrack(r.Value, length, loops: false)))],
            Events = [.. All(clip, "events").Select(e => (e[0].GetSingle(), e[1].GetString()!))],
        };

        Color ReadTint(string text) => Color.Parse(text) ?? throw new FormatException($"{name}: {text} is no colour");
    }

    (int Index, KeyTrack Keys)[] ReadBoneTracks(JsonElement clip, float length, bool loops)
    {
        List<(int Index, KeyTrack Keys)> tracks = [];
        foreach (var bone in Properties(clip, "bones"))
            foreach (var channel in bone.Value.EnumerateObject())
            {
                // Pose.Bones holds the numbers of one bone after the other, and each bone has a number for each channel.
                int index = FindBone(bone.Name) * Pose.kNumbers + Array.IndexOf(sChannels, channel.Name);
                tracks.Add((index, new KeyTrack(channel.Value, length, loops)));
            }
        return [.. tracks];
    }

    int[] BonesIn(JsonElement from, string name) => [.. All(from, name).Select(bone => FindBone(bone.GetString()!))];

    int FindBone(string name) => mBones.TryGetValue(name, out int bone) ? bone : throw new FormatException($"{Name}: there is no bone {name}");

    /// <summary>Index of the bone that a property names; -1 if the property is missing.</summary>
    int OptionalBone(JsonElement from, string property)
    {
        string name = Text(from, property);
        return name == "" ? -1 : FindBone(name);
    }

    int FindReach(string name) => Array.FindIndex(Reaches, reach => reach.Name == name);

    /// <summary>Index of a slot; -1 for <c>*</c>, which means the whole figure.</summary>
    int FindSlot(string name)
    {
        if (name == "*") return -1;
        int slot = Array.FindIndex(SlotList, s => s.Name == name);
        return slot >= 0 ? slot : throw new FormatException($"{Name}: there is no slot {name}");
    }

    static IEnumerable<JsonElement> All(JsonElement from, string name) => from.TryGetProperty(name, out var list) ? list.EnumerateArray() : [];
    static IEnumerable<JsonProperty> Properties(JsonElement from, string name) => from.TryGetProperty(name, out var table) ? table.EnumerateObject() : [];
    static bool IsSet(JsonElement from, string name) => from.TryGetProperty(name, out var value) && value.ValueKind == JsonValueKind.True;
    static string Text(JsonElement from, string name) => from.TryGetProperty(name, out var value) ? string.Intern(value.GetString()!) : "";
    static float Number(JsonElement from, string name, float absent = 0) => from.TryGetProperty(name, out var value) ? value.GetSingle() : absent;
}
