namespace JB_MiniTasks.DefuseBomb;

/// <summary>One wire of the bomb, cut by a swipe across it.</summary>
public sealed class DBWire : Component
{
    const string mColoredWirePiece = "wire_pice";

    [Field] Skeleton mWireImg = null!;

    /// <summary>Its upper, middle and lower part.</summary>
    [Field] List<Collider> mCollisionDetector = [];
    [Field] Sound mWireCutClip = null!, mWrongWireClip = null!;

    public bool mIsWireCutAlready { get; private set; }

    public void InitializeWire(Color wireColor)
    {
        mIsWireCutAlready = false;
        mWireImg.Play(0, "wire_idle", true);
        foreach (var slot in mWireImg.Slots)
            if (slot.Name.StartsWith(mColoredWirePiece, StringComparison.Ordinal)) slot.Tint = wireColor;
    }

    /// <summary>Which part lies there; −1: none.</summary>
    public int PartAt(Vector2 point) => mCollisionDetector.FindIndex(part => part.Contains(point));

    public void SetWireAnimation(bool isCorrect, int part, Action onCompleteAnim)
    {
        mIsWireCutAlready = true;
        QZ_MiniTasks.QZ_SoundManager.Instance.PlayAudioClip(isCorrect ? mWireCutClip : mWrongWireClip);
        var end = part switch { 0 => "2", 2 => "3", _ => "" };
        mWireImg.Play(0, isCorrect ? "wire_cut" + end : "wire_wrong_fb_ver2", false).Completed += onCompleteAnim;
        mWireImg.Queue(0, isCorrect ? "wire_cut_idle" + end : "wire_idle", true);
    }
}
