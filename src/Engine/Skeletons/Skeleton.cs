using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>An animated figure: wears skins, plays clips on several tracks, aims and follows.</summary>
public class Skeleton : Graphic, IAnimated
{
    // finer than it is shown, because figures turn and stretch
    const float kFiner = 1.3f;
    const float kLeap = 40, kFeels = 0.1f, kOnTheSpot = 0.1f, kSlowest = 0.5f, kFastest = 1.6f;

    /// <summary>Degrees above level.</summary>
    const float kSteep = 40;

    static readonly string[] sFeatures = ["eyes", "mouth"];

    readonly List<Track> mTracks = [];
    readonly List<Playback> mMissing = [];
    SkeletonData? mData;
    string mSkin = "default", mSkins = "default";
    bool mMustBegin;
    bool mIsSolved, mWasSeen, mIsTurned;
    float mScaleX = 1;
    Vector2 mWasAt;
    float mGround;

    Pose mPose = null!;
    Rig mRig = null!;
    Bone?[] mBones = [];
    Slot[] mSlots = [];
    string?[] mParts = [];
    float?[] mAims = [];
    PathConstraint[] mPaths = [];
    readonly Color?[] mTones = new Color?[3];

    Outfit? mOutfit, mNextOutfit;
    Outfit.Part?[] mShown = [];
    string[] mShownNames = [];
    int mShownVersion;
    float mPixels = 1;
    SKRect mSeenBox;
    float mTop;

    public Skeleton() => Touchable = false;

    /// <summary>A figure is drawn from its other side: -1 mirrored, 1 as its artist drew it. What must stay readable has to turn once more.</summary>
    public static Action<Skeleton, float>? Turned { get; set; }

    /// <summary>Begins anew: <see cref="Skin"/>, no tints, <see cref="StartClip"/>.</summary>
    public SkeletonData? Data
    {
        get => mData;
        set => (mData, mMustBegin) = (value, true);
    }

    public string Skin
    {
        get => mSkin;
        set
        {
            mSkin = value is null or "" ? "default" : value;
            if (!mMustBegin) Wear(mSkin);
        }
    }

    public string StartClip { get; set; } = "";
    public bool StartLoop { get; set; } = true;
    public bool StartFlipped { get; set; }

    /// <summary>0 stands still, less goes backwards.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>1 looks left, -1 right.</summary>
    public float ScaleX
    {
        get { Begin(); return mScaleX; }
        set { Begin(); (mScaleX, mIsSolved) = (value, false); }
    }

    /// <summary>Its skins are drawn.</summary>
    public bool IsReady => mData != null && (App.Options.Headless || !mMustBegin && mOutfit is { IsReady: true } && mNextOutfit == null);

    /// <summary>From the feet to the crown: in the world's units, or the canvas'.</summary>
    public float Height => mData == null ? 0 : InInterface ? mData.Height * Fit : mData.Height / mData.Unit;

    /// <summary>From the feet to the highest thing that it wore or held when it was drawn last.</summary>
    public float Top => mTop > 0 ? InInterface ? mTop : mTop / kUnit : Height;

    /// <summary>The skins that it wears, later ones above earlier ones.</summary>
    internal string Worn => mSkins.Replace('\n', ' ');

    /// <summary>Dresses it, later skins above earlier ones; clips and tones stay.</summary>
    public void Wear(params string[] skins)
    {
        Begin();
        mSkins = string.Join('\n', skins);
        ChangeOutfit();
    }

    public void Reset() => mMustBegin = true;

    /// <summary>Dyes what takes the player's colour: <c>base</c>, <c>shadow</c> or <c>highlight</c>.</summary>
    public void Tone(string tone, Color color)
    {
        Begin();
        if (Array.IndexOf(SkinFile.ToneNames, tone) is not (>= 0 and var index) || mTones[index] == color) return;
        mTones[index] = color;
        ChangeOutfit();
    }

    /// <summary>0 is ahead, 90 up and -90 down, whichever side it looks to; null leaves the arms to the clips.</summary>
    public void Aim(string aim, float? angle)
    {
        Begin();
        int index = mData?.AimAt(aim) ?? -1;
        if (index < 0)
        {
            if (mData != null) Log.Once($"{mData.Name} has no aim {aim}");
            return;
        }
        mAims[index] = angle is { } up ? Math.Clamp(-up, -90, 90) : null;
        mIsSolved = false;
    }

    /// <summary>What lays some of its bones along a line.</summary>
    public PathConstraint? Path(string name)
    {
        Begin();
        var path = Array.Find(mPaths, path => path.Name == name);
        if (path == null && mData != null) Log.Once($"{mData.Name} has no path {name}");
        return path;
    }

    /// <summary>Takes the track from what plays there.</summary>
    public Playback Play(int track, string clip, bool loop)
    {
        Begin();
        var next = Make(clip, loop);
        if (next.Source != null) TrackAt(track).Play(next, PoseSeen);
        return next;
    }

    /// <summary>Follows when a run of what plays there ends.</summary>
    public Playback Queue(int track, string clip, bool loop)
    {
        Begin();
        var next = Make(clip, loop);
        if (next.Source != null) TrackAt(track).Queue(next);
        return next;
    }

    /// <summary>One track, or all.</summary>
    public void Clear(int? track = null)
    {
        Begin();
        for (int i = 0; i < mTracks.Count; i++)
            if (track == null || track == i) mTracks[i].Play(null, PoseSeen);
    }

    public Playback? Playing(int track = 0)
    {
        Begin();
        return track >= 0 && track < mTracks.Count ? mTracks[track].Playing : null;
    }

    public Bone? Bone(string name)
    {
        Begin();
        if (mData?.BoneAt(name) is not (>= 0 and var index))
        {
            if (mData != null) Log.Once($"{mData.Name} has no bone {name}");
            return null;
        }
        return mBones[index] ??= new();
    }

    /// <summary>Also those that stand for a tone: <c>body_base</c>, <c>body_shadow</c>, <c>body_highlight</c>.</summary>
    public Slot[] Slots
    {
        get
        {
            Begin();
            if (mData == null) return [];
            var outfit = OutfitFor(mPixels);
            var tones = from slot in Enumerable.Range(0, mData.SlotList.Length)
                        from tone in Enumerable.Range(0, SkinFile.ToneNames.Length)
                        where outfit.IsDyed(slot, tone)
                        select new Slot(this, slot, $"{mData.SlotList[slot].Name}_{SkinFile.ToneNames[tone]}", SkinFile.ToneNames[tone]);
            return [.. mSlots, .. tones];
        }
    }

    /// <summary>Where a point or a bone is, in the world or on the canvas.</summary>
    public Vector2 PointOf(string name) => Vector2.Transform(default, PlaceOf(name));

    internal override bool DrawsInRect => false;

    internal override SKRect Extent => mSeenBox;

    internal override float Overhang => mSeenBox.Height * .3f;

    /// <summary>From the eyes to the mouth, in the axes it draws in; empty for what has no face.</summary>
    internal SKRect Face => mData == null || mOutfit == null ? SKRect.Empty : Covered(Standing, sFeatures);

    /// <summary>The face with all above it, in the same axes; empty for what has no face.</summary>
    internal SKRect Head => Face is { IsEmpty: false } face ? face with { Top = MathF.Min(face.Top, Body.Top) } : SKRect.Empty;

    /// <summary>The whole figure, in the same axes.</summary>
    internal SKRect Body => mData == null || mOutfit == null ? SKRect.Empty : Covered(Standing);

    internal Pose PoseNow { get { Solve(); return mPose; } }

    /// <summary>From the axes of a point or bone to the world's.</summary>
    internal Matrix3x2 PlaceOf(string name)
    {
        Solve();
        if (mData == null) return Node.World;
        if (mData.Point(name) is { } point) return Matrix3x2.CreateTranslation(point.X, point.Y) * mRig[point.Bone] * Standing * Placing;
        if (mData.BoneAt(name) is >= 0 and var bone) return mRig[bone] * Standing * Placing;
        Log.Once($"{mData.Name} has no point {name}");
        return Node.World;
    }

    /// <summary>Moves a bone to a place in the world.</summary>
    internal void Lead(string name, Vector2 world)
    {
        if (Bone(name) is not { } bone) return;
        Solve();
        int parent = mData!.Bones[mData.BoneAt(name)].Parent;
        var above = (parent < 0 ? Matrix3x2.Identity : mRig[parent]) * Standing * Placing;
        if (!Matrix3x2.Invert(above, out var back)) return;
        var way = Vector2.Transform(world, back) - Vector2.Transform(PointOf(name), back);
        bone.Position += new Vector2(way.X, -way.Y);
        mIsSolved = false;
    }

    internal void SetPart(int slot, string part) => (mParts[slot], mIsSolved) = (part, false);

    void IAnimated.Advance(float gameSeconds)
    {
        Begin();
        if (mMissing.Count > 0) FinishMissing();
        if (mData == null) return;
        if (!InInterface && gameSeconds > 0) FeelGround(gameSeconds);
        for (int i = 0; i < mTracks.Count; i++) mTracks[i].Advance(gameSeconds * SpeedOf(mTracks[i].Playing?.Source), this);
        mIsSolved = false;
    }

    /// <summary>How fast the ground passes below him. Bodies move in steps of their own, so it is smoothed.</summary>
    void FeelGround(float seconds)
    {
        var at = Node.WorldPosition;
        float way = Vector2.Distance(at, mWasAt) / seconds;
        mWasAt = at;
        // farther than that he was put somewhere else
        if (way < kLeap) mGround += (way - mGround) * MathF.Min(1, seconds / kFeels);
    }

    /// <summary>The feet of who walks go with the ground; who marches on the spot has his own time.</summary>
    float SpeedOf(Clip? clip)
    {
        if (clip is not { Stride: > 0 } || Speed <= 0 || InInterface) return Speed;
        float own = clip.Stride / mData!.Unit * MathF.Abs(Node.WorldScale.Y) / clip.Length;
        return mGround < own * kOnTheSpot ? Speed : Math.Clamp(mGround / own, kSlowest, kFastest);
    }

    internal override void Paint(Painter painter)
    {
        Begin();
        if (mData == null) return;
        Solve();
        mWasSeen = true;
        mPixels = painter.PixelScale * Unit * MathF.Abs(mScaleX);
        Dress(painter);
        if (mOutfit is not { IsReady: true } || mNextOutfit != null) Renderer.Missed++;
        if (mOutfit == null) return;

        var standing = Standing;
        float alpha = Math.Clamp(mPose.Alpha * Color.A, 0, 1);
        if (alpha * painter.Alpha <= .004f) return;
        bool isLayer = alpha * painter.Alpha < .996f && painter.Silhouette == null;
        if (isLayer) painter.BeginLayer(alpha, Covered(standing));
        var color = Color with { A = 1 };
        mTop = 0;
        var order = RaisedOrder;
        for (int n = 0; n < mShown.Length; n++)
        {
            int i = order is null ? n : order[n];
            if (mPose.Alphas[i] <= .004f || PartOf(i) is not { } part) continue;
            var place = mRig[mData.SlotList[i].Bone] * standing;
            var tint = color * mPose.Tints[i] * mSlots[i].Tint;
            painter.Quad(part.Page, part.Area, part.Box, place, tint with { A = tint.A * mPose.Alphas[i] });
            See(part.Box, place);
        }
        if (isLayer) painter.EndLayer();
        if (!mOutfit.IsReady) mOutfit.Draw(Renderer.TakesShot);
    }

    /// <summary>Whoever aims steeply up holds his weapon behind his head.</summary>
    int[]? RaisedOrder
    {
        get
        {
            for (int i = 0; i < mAims.Length; i++)
                if (mAims[i] < -kSteep && mData!.Aims[i].Raised is { } order) return order;
            return null;
        }
    }

    /// <summary>The pose to come from when another clip begins; null if nobody saw any.</summary>
    internal Pose? PoseSeen
    {
        get
        {
            if (!mWasSeen) return null;
            Solve();
            return mPose;
        }
    }

    float Unit => InInterface ? Fit : kUnit / mData!.Unit;

    /// <summary>In a rectangle it is as high as that; in one without a size as it was drawn.</summary>
    float Fit => Rect.Size is { X: > 0, Y: > 0 } size && mData!.Height > 0 ? size.Y / mData.Height : 1;

    /// <summary>From the figure's axes to those it is drawn in.</summary>
    Matrix3x2 Standing
    {
        get
        {
            float unit = Unit, side = mData!.FacesRight ? -mScaleX : mScaleX;
            var floor = Vector2.Zero;
            if (InInterface) floor = Rect.Size * (mData.IsCentered ? new Vector2(.5f, .5f) : new(.5f, 1));
            return new(side * unit, 0, 0, unit, floor.X, floor.Y);
        }
    }

    bool IsMirrored => mData!.FacesRight ? mScaleX > 0 : mScaleX < 0;

    void Begin()
    {
        if (!mMustBegin) return;
        mMustBegin = false;
        foreach (var track in mTracks) track.Play(null, null);
        mTracks.Clear();
        Array.Clear(mTones);
        mSkins = mSkin;
        mScaleX = StartFlipped ? -1 : 1;
        mWasSeen = false;
        mIsSolved = false;
        mIsTurned = false;
        mSeenBox = SKRect.Empty;
        mTop = 0;
        (mOutfit, mNextOutfit, mShownVersion) = (null, null, 0);
        if (mData == null) return;
        mPose = new(mData);
        mRig = new(mData);
        mBones = new Bone?[mData.Bones.Length];
        mParts = new string?[mData.SlotList.Length];
        mAims = new float?[mData.Aims.Length];
        mPaths = [.. mData.Paths.Select(path => new PathConstraint(path))];
        mShown = new Outfit.Part?[mData.SlotList.Length];
        mShownNames = new string[mData.SlotList.Length];
        mSlots = [.. mData.SlotList.Select((s, i) => new Slot(this, i, s.Name, ""))];
        if (StartClip != "") Play(0, StartClip, StartLoop);
        ChangeOutfit();
    }

    Playback Make(string clip, bool loop)
    {
        var source = mData?.Clip(clip);
        var result = new Playback(clip, source, loop);
        if (source != null) return result;
        if (mData != null) Log.Once($"{mData.Name} has no clip {clip}");
        mMissing.Add(result);
        return result;
    }

    // A clip that does not exist is over at once, for those who wait for its end.
    void FinishMissing()
    {
        var missing = mMissing.ToArray();
        mMissing.Clear();
        foreach (var playback in missing) playback.Advance(0);
    }

    Track TrackAt(int index)
    {
        while (mTracks.Count <= index) mTracks.Add(new());
        return mTracks[index];
    }

    void Solve()
    {
        Begin();
        if (mIsSolved || mData == null) return;
        mIsSolved = true;
        if (IsMirrored != mIsTurned)
        {
            mIsTurned = IsMirrored;
            Turned?.Invoke(this, mIsTurned ? -1 : 1);
        }
        mPose.SetUp(mData);
        for (int i = 0; i < mParts.Length; i++)
            if (mParts[i] is { } part) mPose.Parts[i] = part;
        foreach (var track in mTracks) track.Apply(mPose);
        for (int i = 0; i < mBones.Length; i++)
            if (mBones[i] is { } bone) Add(bone, mPose.Bones.AsSpan(i * Pose.kNumbers, Pose.kNumbers));
        mRig.Solve(mPose, mOutfit, mAims, mPaths);
    }

    static void Add(Bone bone, Span<float> numbers)
    {
        numbers[Pose.kTurn] -= bone.Angle;
        numbers[Pose.kX] += bone.Position.X;
        numbers[Pose.kY] -= bone.Position.Y;
        numbers[Pose.kScaleX] *= bone.Scale.X;
        numbers[Pose.kScaleY] *= bone.Scale.Y;
    }

    void ChangeOutfit()
    {
        if (mData == null || App.Options.Headless && !mWasSeen) return;
        // who is not in the picture yet is drawn ahead in the size in which he will come into it
        if (!mWasSeen && (InInterface ? Matrix3x2.Identity : Camera.Main?.Seeing) is { } seeing)
            mPixels = MathF.Sqrt(MathF.Abs((Placing * seeing).GetDeterminant())) * Screen.PixelScale * Unit * MathF.Abs(mScaleX);
        var next = mNextOutfit = OutfitFor(mPixels);
        AskForParts(next);
        // who is dyed changes with each of three tones, and only the last of these outfits is ever seen
        App.Post(() =>
        {
            if (mNextOutfit == next) next.Draw(false);
        });
    }

    Outfit OutfitFor(float pixels)
    {
        // a few sizes only, so that equal figures share theirs
        float scale = MathF.Pow(2, MathF.Ceiling(MathF.Log2(Math.Clamp(pixels * kFiner, .25f, 8)) * 2) / 2);
        return Outfits.Get(new(mData!, mSkins, mTones[0], mTones[1], mTones[2], scale));
    }

    void AskForParts(Outfit outfit)
    {
        Solve();
        for (int i = 0; i < mShown.Length; i++) outfit.Find(i, mPose.Parts[i]);
        foreach (var track in mTracks)
            if (track.Playing?.Source is { } clip)
                foreach (var (slot, parts) in clip.Parts)
                    foreach (var part in parts.Values) outfit.Find(slot, part);
        if (InInterface) return;
        // what is asked for later lies on another page, and a face from there parts one figure into five drawings
        foreach (var (slot, part) in mData!.Faces) outfit.Find(slot, part);
    }

    /// <summary>Changes into the next outfit as soon as it is drawn.</summary>
    void Dress(Painter painter)
    {
        var wanted = OutfitFor(mPixels);
        if (wanted != mOutfit)
        {
            if (mNextOutfit != wanted) AskForParts(mNextOutfit = wanted);
            if (!wanted.IsReady) wanted.Draw(Renderer.TakesShot);
            bool isThere = painter.Waits ? wanted.IsReady : wanted.IsThere(painter.Context);
            // who has nothing on yet borrows the same clothes in another size rather than stay unseen
            if ((isThere ? wanted : mOutfit ?? Outfits.InAnotherSize(wanted, painter.Context)) is { } next && next != mOutfit)
            {
                (mOutfit, mShownVersion, mIsSolved) = (next, 0, false);
                Solve();
            }
        }
        if (mOutfit == wanted) mNextOutfit = null;
        if (mOutfit == null) return;
        mOutfit.LastUsed = Renderer.Frame;
        if (!Renderer.TakesShot) return;
        for (int i = 0; i < mShown.Length; i++) mOutfit.Find(i, mPose.Parts[i]);
        if (!mOutfit.IsReady) mOutfit.Draw(true);
    }

    Outfit.Part? PartOf(int slot)
    {
        if (mShownVersion != mOutfit!.Version)
        {
            mShownVersion = mOutfit.Version;
            Array.Clear(mShownNames);
        }
        var part = mPose.Parts[slot];
        if (ReferenceEquals(mShownNames[slot], part)) return mShown[slot];
        mShownNames[slot] = part;
        return mShown[slot] = mOutfit.Find(slot, part, mShown[slot]);
    }

    /// <summary>The box round all parts as they lie now, or round those in some slots.</summary>
    SKRect Covered(in Matrix3x2 standing, string[]? slots = null)
    {
        var all = SKRect.Empty;
        for (int i = 0; i < mShown.Length; i++)
        {
            if (slots != null && !slots.Contains(mData!.SlotList[i].Name)) continue;
            if (mPose.Alphas[i] <= .004f || PartOf(i) is not { } part) continue;
            var box = Painter.ToSkia(mRig[mData!.SlotList[i].Bone] * standing).MapRect(part.Box);
            all = all.IsEmpty ? box : SKRect.Union(all, box);
        }
        return all;
    }

    // Whoever leaves the picture is not drawn; so it is remembered how far he reaches.
    void See(SKRect box, in Matrix3x2 place)
    {
        var middle = Vector2.Transform(new(box.MidX, box.MidY), place);
        float half = (box.Width + box.Height) / 2 * MathF.Max(MathF.Abs(place.M11) + MathF.Abs(place.M12), MathF.Abs(place.M21) + MathF.Abs(place.M22)) * .6f;
        var seen = new SKRect(middle.X - half, middle.Y - half, middle.X + half, middle.Y + half);
        mSeenBox = mSeenBox.IsEmpty ? seen : SKRect.Union(mSeenBox, seen);
        // the upper edge of the turned box: its middle less what its half sides reach up
        float up = middle.Y - (box.Width * MathF.Abs(place.M12) + box.Height * MathF.Abs(place.M22)) / 2;
        mTop = MathF.Max(mTop, (InInterface ? Rect.Size.Y : 0) - up);
    }
}
