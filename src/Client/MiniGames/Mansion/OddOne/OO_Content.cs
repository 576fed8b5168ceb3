namespace QZ_MiniTasks.OddOne;

/// <summary>One place of the table.</summary>
public sealed class OO_Content : Component
{
    [Field] Touch ConentButton = null!;
    [Field] Image ContentImage = null!;
    [Field] Skeleton mPuzzleAnim = null!;

    /// <summary>How much faster than drawn it shows itself when found.</summary>
    [Field] float mFoundSpeed = 1;

    Action<OO_Content>? OnTap;
    SpineAnimationName? mLook;

    public bool IsOddOne { get; private set; }

    public void InitializeSpine(bool isOdd, Action<OO_Content> tapCallback, SpineAnimationName look)
    {
        (IsOddOne, OnTap, mLook) = (isOdd, tapCallback, look);
        mPuzzleAnim.Node.Active = true;
        mPuzzleAnim.Play(0, look.SpineIdle, true);
    }

    public void Initialize(Action<OO_Content> tapCallback, Sprite picture)
    {
        OnTap = tapCallback;
        ContentImage.Sprite = picture;
    }

    public void OnButtonTap() => OnTap?.Invoke(this);

    public void Rest() => ConentButton.Enabled = false;

    /// <summary>Says how many seconds it takes.</summary>
    public float PlayCorrectTapAnim()
    {
        mPuzzleAnim.Speed = mFoundSpeed;
        return mPuzzleAnim.Play(0, mLook!.SpineSelected, false).Length / mFoundSpeed;
    }
}
