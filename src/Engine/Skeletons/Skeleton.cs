using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>An animated figure, which wears skins, plays clips on several tracks and can aim.</summary>
public class Skeleton : Graphic, IAnimated
{
    // Parts are rendered larger than they are shown, since figures rotate and stretch.
    const float kOversampling = 1.3f;
    const float kMaxGroundSpeed = 40, kSpeedSmoothingTime = 0.1f, kMinWalkingShare = 0.1f, kMinClipSpeed = 0.5f, kMaxClipSpeed = 1.6f;

    /// <summary>Degrees above the horizontal. A figure that aims higher is drawn in the <see cref="RaisedOrder"/>.</summary>
    const float kSteepAim = 40;

    /// <summary>Opacities so close to 0 and 1 that the difference can't be seen.</summary>
    const float kInvisible = .004f, kOpaque = .996f;

    static readonly string[] sFaceSlots = ["eyes", "mouth"];

    readonly List<Track> mTracks = [];
    readonly List<Playback> mMissing = [];
    SkeletonData? mData;
    string mUsualSkin = "default"; // worn after each reset
    string mWornSkins = "default"; // one in each line
    bool mMustReset;
    bool mIsSolved, mWasDrawn, mWasMirrored;
    float mScaleX = 1;
    Vector2 mLastPosition;
    float mGroundSpeed;

    Pose mPose = null!;
    Rig mRig = null!;
    Bone?[] mBones = [];
    Slot[] mSlots = [];
    string?[] mParts = []; // chosen by the game for some slots; a clip may replace them
    float?[] mAims = []; // in degrees, negative upwards
    PathConstraint[] mPaths = [];
    readonly Color?[] mTones = new Color?[3];

    Outfit? mOutfit, mNextOutfit;
    ShownPart[] mShown = []; // one for each slot
    float mPixelScale = 1;
    SKRect mExtent;
    float mTop;

    /// <summary>The image that a slot shows, and the part and version of the outfit for which it was looked up.</summary>
    struct ShownPart
    {
        internal Outfit.Part? Image;
        internal string? Name;
        internal int OutfitVersion; // 0 if the image must be looked up again
    }

    public Skeleton() => Touchable = false;

    /// <summary>Called when a figure turns around, with -1 if it is now mirrored, else with 1. Texts on it must be mirrored back to stay readable.</summary>
    public static Action<Skeleton, float>? Turned { get; set; }

    /// <summary>The skeleton. Setting it resets the figure, which then wears <see cref="Skin"/> and plays <see cref="StartClip"/>.</summary>
    public SkeletonData? Data
    {
        get => mData;
        set
        {
            mData = value;
            mMustReset = true;
        }
    }

    public string Skin
    {
        get => mUsualSkin;
        set
        {
            mUsualSkin = value is null or "" ? "default" : value;
            if (!mMustReset) Wear(mUsualSkin);
        }
    }

    public string StartClip { get; set; } = "";
    public bool StartLoop { get; set; } = true;
    public bool StartFlipped { get; set; }

    /// <summary>
    /// Speed of the clips: at 0 they stand still, and below 0 they run backwards. Above 0, the walking clips of a figure that moves through the world follow
    /// its movement instead.
    /// </summary>
    public float Speed { get; set; } = 1;

    /// <summary>1 if the figure looks left, -1 if it looks right.</summary>
    public float ScaleX
    {
        get
        {
            ResetIfNeeded();
            return mScaleX;
        }
        set
        {
            ResetIfNeeded();
            mScaleX = value;
            mIsSolved = false;
        }
    }

    /// <summary>True if the worn skins are rendered; without a window, as soon as there is <see cref="Data"/>.</summary>
    public bool IsReady
    {
        get
        {
            if (mData == null) return false;
            bool isDressed = !mMustReset && mOutfit is { IsReady: true } && mNextOutfit == null;
            return isDressed || App.Options.Headless;
        }
    }

    /// <summary>Height from the feet to the top of the head in units of the world or the canvas, without the node's scale.</summary>
    public float Height
    {
        get
        {
            if (mData == null) return 0;
            return InInterface ? mData.Height * Fit : mData.Height / mData.Unit;
        }
    }

    /// <summary>Height from the feet to the highest point of the figure when it was last drawn, including what it wore or held.</summary>
    public float Top
    {
        get
        {
            if (mTop > 0) return InInterface ? mTop : mTop / kUnit;
            return Height;
        }
    }

    /// <summary>Names of the worn skins, separated by spaces. Later ones lie above earlier ones.</summary>
    internal string Worn => mWornSkins.Replace('\n', ' ');

    /// <summary>Changes the skins, of which later ones lie above earlier ones. Clips and tones stay as they are.</summary>
    public void Wear(params string[] skins)
    {
        ResetIfNeeded();
        mWornSkins = string.Join('\n', skins);
        ChangeOutfit();
    }

    public void Reset() => mMustReset = true;

    /// <summary>Sets one of the tones of the player's colour: <c>base</c>, <c>shadow</c> or <c>highlight</c>.</summary>
    public void Tone(string tone, Color color)
    {
        ResetIfNeeded();
        int index = Array.IndexOf(SkinFile.ToneNames, tone);
        if (index < 0 || mTones[index] == color) return;
        mTones[index] = color;
        ChangeOutfit();
    }

    /// <summary>Aims at an angle: 0 is ahead, 90 up and -90 down, whichever side the figure looks to. Null leaves the arms to the clips.</summary>
    public void Aim(string aim, float? angle)
    {
        ResetIfNeeded();
        int index = mData?.AimAt(aim) ?? -1;
        if (index < 0)
        {
            if (mData != null) Log.Once($"{mData.Name} has no aim {aim}");
            return;
        }
        mAims[index] = angle is { } up ? Math.Clamp(-up, -90, 90) : null;
        mIsSolved = false;
    }

    /// <summary>Finds a path constraint of the skeleton; null if there is none of that name.</summary>
    public PathConstraint? Path(string name)
    {
        ResetIfNeeded();
        var path = Array.Find(mPaths, path => path.Name == name);
        if (path == null && mData != null) Log.Once($"{mData.Name} has no path {name}");
        return path;
    }

    /// <summary>Plays a clip on a track in place of the current one, and empties the queue. If the figure lacks the clip, the track stays as it is.</summary>
    public Playback Play(int track, string clip, bool loop)
    {
        ResetIfNeeded();
        var next = Make(clip, loop);
        if (next.Source != null) TrackAt(track).Play(next, PoseToBlendFrom);
        return next;
    }

    /// <summary>Adds a clip to the queue of a track. It begins when the clip before it has finished its current run.</summary>
    public Playback Queue(int track, string clip, bool loop)
    {
        ResetIfNeeded();
        var next = Make(clip, loop);
        if (next.Source != null) TrackAt(track).Queue(next);
        return next;
    }

    /// <summary>Stops the current and the queued clips of one track, or of all.</summary>
    public void Clear(int? track = null)
    {
        ResetIfNeeded();
        for (int i = 0; i < mTracks.Count; i++)
            if (track == null || track == i) mTracks[i].Play(next: null, PoseToBlendFrom);
    }

    public Playback? Playing(int track = 0)
    {
        ResetIfNeeded();
        return track >= 0 && track < mTracks.Count ? mTracks[track].Playing : null;
    }

    public Bone? Bone(string name)
    {
        ResetIfNeeded();
        int index = mData?.BoneAt(name) ?? -1;
        if (index < 0)
        {
            if (mData != null) Log.Once($"{mData.Name} has no bone {name}");
            return null;
        }
        return mBones[index] ??= new();
    }

    /// <summary>All slots, and one for each tone in which a slot can be dyed: <c>body_base</c>, <c>body_shadow</c>, <c>body_highlight</c>.</summary>
    public Slot[] Slots
    {
        get
        {
            ResetIfNeeded();
            if (mData == null) return [];
            var outfit = OutfitFor(mPixelScale);
            var tones = from slot in Enumerable.Range(0, mData.SlotList.Length)
                        from tone in Enumerable.Range(0, SkinFile.ToneNames.Length)
                        where outfit.IsDyed(slot, tone)
                        select new ToneSlot(this, slot, $"{mData.SlotList[slot].Name}_{SkinFile.ToneNames[tone]}", SkinFile.ToneNames[tone]);
            return [.. mSlots, .. tones];
        }
    }

    /// <summary>Position of a named point or bone, in world or canvas coordinates.</summary>
    public Vector2 PointOf(string name) => Vector2.Transform(default, PlaceOf(name));

    internal override bool DrawsInRect => false;

    internal override SKRect Extent => mExtent;

    // The extent only covers what was drawn so far. The next pose may reach further.
    internal override float Overhang => mExtent.Height * .3f;

    /// <summary>Area from the eyes to the mouth, in drawing coordinates; empty if the figure has no face.</summary>
    internal SKRect Face => mData == null || mOutfit == null ? SKRect.Empty : Covered(ToDrawing, sFaceSlots);

    /// <summary>Area of the face and everything above it, in drawing coordinates; empty if the figure has no face.</summary>
    internal SKRect Head => Face is { IsEmpty: false } face ? face with { Top = MathF.Min(face.Top, Body.Top) } : SKRect.Empty;

    /// <summary>Area of the whole figure, in drawing coordinates.</summary>
    internal SKRect Body => mData == null || mOutfit == null ? SKRect.Empty : Covered(ToDrawing);

    internal Pose PoseNow { get { Solve(); return mPose; } }

    /// <summary>Matrix from the coordinates of a point or bone to those of the world or the canvas.</summary>
    internal Matrix3x2 PlaceOf(string name)
    {
        Solve();
        if (mData == null) return Node.World;
        if (mData.Point(name) is { } point) return Matrix3x2.CreateTranslation(point.X, point.Y) * mRig[point.Bone] * ToDrawing * Placing;
        int bone = mData.BoneAt(name);
        if (bone >= 0) return mRig[bone] * ToDrawing * Placing;
        Log.Once($"{mData.Name} has no point {name}");
        return Node.World;
    }

    /// <summary>Moves a bone to a position in the world or on the canvas.</summary>
    internal void MoveBone(string name, Vector2 world)
    {
        if (Bone(name) is not { } bone) return;
        Solve();
        int parent = mData!.Bones[mData.BoneAt(name)].Parent;
        var above = (parent < 0 ? Matrix3x2.Identity : mRig[parent]) * ToDrawing * Placing;
        if (!Matrix3x2.Invert(above, out var toParent)) return;
        var step = Vector2.Transform(world, toParent) - Vector2.Transform(PointOf(name), toParent);
        // The y axis of the skeleton points down, that of Bone up.
        bone.Position += new Vector2(step.X, -step.Y);
        mIsSolved = false;
    }

    internal void SetPart(int slot, string part)
    {
        mParts[slot] = part;
        mIsSolved = false;
    }

    void IAnimated.Advance(float gameSeconds)
    {
        ResetIfNeeded();
        if (mMissing.Count > 0) FinishMissing();
        if (mData == null) return;
        if (!InInterface && gameSeconds > 0) MeasureGroundSpeed(gameSeconds);
        for (int i = 0; i < mTracks.Count; i++) mTracks[i].Advance(gameSeconds * SpeedOf(mTracks[i].Playing?.Source), this);
        mIsSolved = false;
    }

    /// <summary>Measures how fast the figure moves over the ground, smoothed over about a tenth of a second.</summary>
    void MeasureGroundSpeed(float seconds)
    {
        var at = Node.WorldPosition;
        float speed = Vector2.Distance(at, mLastPosition) / seconds;
        mLastPosition = at;
        // A higher speed means that the figure was put somewhere else.
        if (speed < kMaxGroundSpeed) mGroundSpeed += (speed - mGroundSpeed) * MathF.Min(1, seconds / kSpeedSmoothingTime);
    }

    /// <summary>Speed of a clip. Walking clips follow the speed over the ground, so that the feet don't slide, unless the figure walks on the spot.</summary>
    float SpeedOf(Clip? clip)
    {
        if (clip is not { Stride: > 0 } || Speed <= 0 || InInterface) return Speed;
        float strideInWorld = clip.Stride / mData!.Unit * MathF.Abs(Node.WorldScale.Y);
        float normalGroundSpeed = strideInWorld / clip.Length;
        if (mGroundSpeed < normalGroundSpeed * kMinWalkingShare) return Speed;
        return Math.Clamp(mGroundSpeed / normalGroundSpeed, kMinClipSpeed, kMaxClipSpeed);
    }

    internal override void Paint(Painter painter)
    {
        ResetIfNeeded();
        if (mData == null) return;
        Solve();
        mWasDrawn = true;
        mPixelScale = painter.PixelScale * Unit * MathF.Abs(mScaleX);
        Dress(painter);
        if (mOutfit is not { IsReady: true } || mNextOutfit != null) Renderer.Missed++;
        if (mOutfit == null) return;

        var toDrawing = ToDrawing;
        float alpha = Math.Clamp(mPose.Alpha * Color.A, 0, 1);
        if (alpha * painter.Alpha <= kInvisible) return;
        // In a layer, the parts of a translucent figure don't show through each other. Outlines ignore the figure's opacity and need none.
        bool isLayer = alpha * painter.Alpha < kOpaque && painter.Silhouette == null;
        if (isLayer) painter.BeginLayer(alpha, Covered(toDrawing));
        PaintParts(painter, toDrawing);
        if (isLayer) painter.EndLayer();
        // The pose may have needed parts that weren't rendered yet.
        if (!mOutfit.IsReady) mOutfit.Draw(wait: Renderer.TakesShot);
    }

    /// <summary>Draws the visible parts from back to front, and measures how far they reach.</summary>
    void PaintParts(Painter painter, in Matrix3x2 toDrawing)
    {
        var color = Color with { A = 1 };
        mTop = 0;
        var order = RaisedOrder;
        for (int n = 0; n < mShown.Length; n++)
        {
            int i = order is null ? n : order[n];
            if (mPose.Alphas[i] <= kInvisible || PartOf(i) is not { } part) continue;
            var place = mRig[mData!.SlotList[i].Bone] * toDrawing;
            var tint = color * mPose.Tints[i] * mSlots[i].Tint;
            painter.Quad(part.Page, part.Area, part.Box, place, tint with { A = tint.A * mPose.Alphas[i] });
            RememberExtent(part.Box, place);
        }
    }

    /// <summary>Drawing order of the slots while the figure aims steeply up, with its weapon behind the head; null for the usual order.</summary>
    int[]? RaisedOrder
    {
        get
        {
            for (int i = 0; i < mAims.Length; i++)
                if (mAims[i] < -kSteepAim && mData!.Aims[i].Raised is { } order) return order;
            return null;
        }
    }

    /// <summary>The pose from which the next clip is blended; null if the figure was not drawn yet.</summary>
    internal Pose? PoseToBlendFrom
    {
        get
        {
            if (!mWasDrawn) return null;
            Solve();
            return mPose;
        }
    }

    /// <summary>Drawing units per unit of the skeleton.</summary>
    float Unit => InInterface ? Fit : kUnit / mData!.Unit;

    /// <summary>Scale in the interface, where a figure is as high as its rectangle; 1 if that has no size.</summary>
    float Fit => Rect.Size is { X: > 0, Y: > 0 } size && mData!.Height > 0 ? size.Y / mData.Height : 1;

    /// <summary>Horizontal scale at which the figure is drawn. Below 0, it looks to the other side than in its file.</summary>
    float DrawnScaleX => mData!.FacesRight ? -mScaleX : mScaleX;

    bool IsMirrored => DrawnScaleX < 0;

    /// <summary>Matrix from the skeleton's coordinates to drawing coordinates.</summary>
    Matrix3x2 ToDrawing
    {
        get
        {
            float unit = Unit;
            var origin = Vector2.Zero;
            if (InInterface) origin = Rect.Size * (mData!.IsCentered ? new Vector2(.5f, .5f) : new(.5f, 1));
            return new(DrawnScaleX * unit, 0, 0, unit, origin.X, origin.Y);
        }
    }

    void ResetIfNeeded()
    {
        if (!mMustReset) return;
        // Must be cleared first: StartAnew plays a clip and solves the pose, and both call this method again.
        mMustReset = false;
        StartAnew();
    }

    /// <summary>Forgets everything that was played, worn and changed, and begins with the start clip and the usual skin.</summary>
    void StartAnew()
    {
        // A track may be calling a callback that has caused the reset. It must not go on playing.
        foreach (var track in mTracks) track.Play(next: null, shown: null);
        mTracks.Clear();
        Array.Clear(mTones);
        mWornSkins = mUsualSkin;
        mScaleX = StartFlipped ? -1 : 1;
        mWasDrawn = false;
        mIsSolved = false;
        mWasMirrored = false;
        mExtent = SKRect.Empty;
        mTop = 0;
        mOutfit = null;
        mNextOutfit = null;
        if (mData == null) return;
        mPose = new(mData);
        mRig = new(mData);
        mBones = new Bone?[mData.Bones.Length];
        mParts = new string?[mData.SlotList.Length];
        mAims = new float?[mData.Aims.Length];
        mPaths = [.. mData.Paths.Select(path => new PathConstraint(path))];
        mShown = new ShownPart[mData.SlotList.Length];
        mSlots = [.. mData.SlotList.Select((s, i) => new Slot(this, i, s.Name))];
        if (StartClip != "") Play(track: 0, StartClip, StartLoop);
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

    // A missing clip is completed at once, since callers may wait for that.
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
        ResetIfNeeded();
        if (mIsSolved || mData == null) return;
        mIsSolved = true;
        // Comes first, since the listener changes bones, which are added to the pose below.
        ReportTurn();
        mPose.SetUp(mData);
        for (int i = 0; i < mParts.Length; i++)
            if (mParts[i] is { } part) mPose.Parts[i] = part;
        foreach (var track in mTracks) track.Apply(mPose);
        for (int i = 0; i < mBones.Length; i++)
            if (mBones[i] is { } bone) Add(bone, mPose.Bones.AsSpan(i * Pose.kNumbers, Pose.kNumbers));
        mRig.Solve(mPose, mOutfit, mAims, mPaths);
    }

    /// <summary>Calls <see cref="Turned"/> if the figure has turned around since the last pose.</summary>
    void ReportTurn()
    {
        if (IsMirrored == mWasMirrored) return;
        mWasMirrored = IsMirrored;
        Turned?.Invoke(this, mWasMirrored ? -1 : 1);
    }

    /// <summary>Adds the changes of a bone to its numbers in the pose, where y points down and angles are clockwise.</summary>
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
        // Without a window, only figures that a screenshot has shown need images.
        if (mData == null || (App.Options.Headless && !mWasDrawn)) return;
        // A figure that was not drawn yet is rendered in advance, in the size that it will probably have.
        if (!mWasDrawn) EstimatePixelScale();
        var next = OutfitFor(mPixelScale);
        mNextOutfit = next;
        RequestParts(next);
        // The three tones are set one after the other, and only the last of these outfits is ever shown.
        App.Post(() =>
        {
            if (mNextOutfit == next) next.Draw(wait: false);
        });
    }

    void EstimatePixelScale()
    {
        Matrix3x2? toOutput = InInterface ? Matrix3x2.Identity : Camera.Main?.ToOutput;
        if (toOutput is not { } matrix) return;
        float outputScale = MathF.Sqrt(MathF.Abs((Placing * matrix).GetDeterminant()));
        mPixelScale = outputScale * Screen.PixelScale * Unit * MathF.Abs(mScaleX);
    }

    Outfit OutfitFor(float pixelScale)
    {
        // There are only a few scales, each about 1.4 times the one before, so that equal figures share an outfit.
        float needed = Math.Clamp(pixelScale * kOversampling, .25f, 8);
        float steps = MathF.Ceiling(MathF.Log2(needed) * 2);
        float scale = MathF.Pow(2, steps / 2);
        return Outfits.Get(new(mData!, mWornSkins, mTones[0], mTones[1], mTones[2], scale));
    }

    /// <summary>Requests all parts that the figure shows or may soon need.</summary>
    void RequestParts(Outfit outfit)
    {
        Solve();
        for (int i = 0; i < mShown.Length; i++) outfit.Request(i, mPose.Parts[i]);
        foreach (var track in mTracks)
            if (track.Playing?.Source is { } clip)
                foreach (var (slot, parts) in clip.Parts)
                    foreach (var part in parts.Values) outfit.Request(slot, part);
        if (InInterface) return;
        // Parts that are requested later would lie on another page, and a face from there would split the figure into several draw calls.
        foreach (var (slot, part) in mData!.Faces) outfit.Request(slot, part);
    }

    /// <summary>Puts on the outfit for the current skins, tones and size as soon as it is rendered.</summary>
    void Dress(Painter painter)
    {
        var wanted = OutfitFor(mPixelScale);
        if (wanted != mOutfit) PutOnWhenReady(wanted, painter);
        if (mOutfit == wanted) mNextOutfit = null;
        if (mOutfit == null) return;
        mOutfit.LastUsed = Renderer.Frame;
        if (!Renderer.TakesShot) return;
        // A screenshot waits for all parts of the pose.
        for (int i = 0; i < mShown.Length; i++) mOutfit.Request(i, mPose.Parts[i]);
        if (!mOutfit.IsReady) mOutfit.Draw(wait: true);
    }

    /// <summary>Renders an outfit, and puts it on as soon as it can be drawn.</summary>
    void PutOnWhenReady(Outfit wanted, Painter painter)
    {
        if (mNextOutfit != wanted)
        {
            mNextOutfit = wanted;
            RequestParts(wanted);
        }
        if (!wanted.IsReady) wanted.Draw(wait: Renderer.TakesShot);
        // A painter that waits can also draw images that aren't uploaded yet.
        bool canBeDrawn = painter.Waits ? wanted.IsReady : wanted.RequestUpload(painter.Context);
        if (canBeDrawn) PutOn(wanted);
        // Until then, the figure keeps the old outfit. Without one, it shows the new outfit in another size, if there is any.
        else if (mOutfit == null && Outfits.FindOrUploadInAnotherSize(wanted, painter.Context) is { } similar) PutOn(similar);
    }

    void PutOn(Outfit outfit)
    {
        mOutfit = outfit;
        // Each outfit counts its own versions, so all images must be looked up again, even if the number is the same.
        for (int i = 0; i < mShown.Length; i++) mShown[i].OutfitVersion = 0;
        // Skins may place some bones differently.
        mIsSolved = false;
        Solve();
    }

    /// <summary>The image that a slot shows now; null if it shows nothing. Looked up only if the slot's part or the outfit has changed.</summary>
    Outfit.Part? PartOf(int slot)
    {
        ref var shown = ref mShown[slot];
        string name = mPose.Parts[slot];
        // Comparing references is enough: at worst, an equal name is looked up again.
        bool isUpToDate = shown.OutfitVersion == mOutfit!.Version && ReferenceEquals(shown.Name, name);
        if (isUpToDate) return shown.Image;
        shown.OutfitVersion = mOutfit.Version;
        shown.Name = name;
        // The old image is shown until the new one is rendered.
        shown.Image = mOutfit.FindOrRequest(slot, name, before: shown.Image);
        return shown.Image;
    }

    /// <summary>Bounding box of all visible parts, or of those in some slots.</summary>
    SKRect Covered(in Matrix3x2 toDrawing, string[]? slots = null)
    {
        var all = SKRect.Empty;
        for (int i = 0; i < mShown.Length; i++)
        {
            if (slots != null && !slots.Contains(mData!.SlotList[i].Name)) continue;
            if (mPose.Alphas[i] <= kInvisible || PartOf(i) is not { } part) continue;
            var box = Painter.ToSkia(mRig[mData!.SlotList[i].Bone] * toDrawing).MapRect(part.Box);
            all = all.IsEmpty ? box : SKRect.Union(all, box);
        }
        return all;
    }

    // Remembers how far the figure reaches, so that the renderer can leave it out while it is out of view.
    void RememberExtent(SKRect box, in Matrix3x2 place)
    {
        // A rough square is enough for that, as wide as the average of the part's width and height. Long, thin parts stick out of it.
        var middle = Vector2.Transform(new(box.MidX, box.MidY), place);
        float side = (box.Width + box.Height) / 2;
        float stretch = MathF.Max(MathF.Abs(place.M11) + MathF.Abs(place.M12), MathF.Abs(place.M21) + MathF.Abs(place.M22));
        float half = side * stretch * .6f; // half a side, and a fifth more
        var seen = new SKRect(middle.X - half, middle.Y - half, middle.X + half, middle.Y + half);
        mExtent = mExtent.IsEmpty ? seen : SKRect.Union(mExtent, seen);
        // Upper edge of the rotated box: its centre less half of its rotated height.
        float upperEdge = middle.Y - (box.Width * MathF.Abs(place.M12) + box.Height * MathF.Abs(place.M22)) / 2;
        float feet = InInterface ? Rect.Size.Y : 0;
        mTop = MathF.Max(mTop, feet - upperEdge);
    }
}
