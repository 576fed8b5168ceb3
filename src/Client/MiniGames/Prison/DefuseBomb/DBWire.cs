namespace JB_MiniTasks.DefuseBomb;

/// <summary>One wire of the bomb, cut by a swipe across it.</summary>
public sealed class DBWire : Component
{
    const string mColoredWirePiece = "wire_pice";

    [Field] Skeleton mWireImg = null!;

    /// <summary>The upper, middle and lower part of the wire.</summary>
    [Field] List<Collider> mCollisionDetector = [];
    [Field] Sound mWireCutClip = null!, mWrongWireClip = null!;

    public bool mIsWireCutAlready { get; private set; }

    public void InitializeWire(Color wireColor)
    {
        mIsWireCutAlready = false;
        mWireImg.Play(track: 0, "wire_idle", loop: true);
        SetWireColor(wireColor);
    }

    void SetWireColor(Color wireColor)
    {
        foreach (var slot in mWireImg.Slots)
            if (slot.Name.StartsWith(mColoredWirePiece, StringComparison.Ordinal)) slot.Tint = wireColor;
    }

    /// <summary>Index of the part of the wire at a position, or -1 if there is none.</summary>
    public int PartAt(Vector2 point) => mCollisionDetector.FindIndex(part => part.Contains(point));

    /// <summary>Marks the wire as cut, and plays the sound and animation of a right or wrong cut.</summary>
    public void SetWireAnimation(bool isCorrect, int part, Action? onCompleteAnim = null)
    {
        mIsWireCutAlready = true;
        var sound = isCorrect ? mWireCutClip : mWrongWireClip;
        var cutAnimation = isCorrect ? GetWireCutAnim(part) : "wire_wrong_fb_ver2";
        var idleAnimation = isCorrect ? GetWireCutAfterAnim(part) : "wire_idle";
        QZ_MiniTasks.QZ_SoundManager.Instance.PlayAudioClip(sound);
        mWireImg.Play(track: 0, cutAnimation, loop: false).Completed += onCompleteAnim;
        mWireImg.Queue(track: 0, idleAnimation, loop: true);
    }

    static string GetWireCutAnim(int part) => "wire_cut" + ClipSuffix(part);
    static string GetWireCutAfterAnim(int part) => "wire_cut_idle" + ClipSuffix(part);

    // The clips for the middle part have no number.
    static string ClipSuffix(int part) => part switch { 0 => "2", 2 => "3", _ => "" };
}
