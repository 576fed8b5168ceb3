namespace QZ_MiniTasks.OddOne;

/// <summary>A cup or book that the player can tap.</summary>
public sealed class OO_Content : Component
{
    [Field] Touch ConentButton = null!;
    [Field] Image ContentImage = null!;
    [Field] Skeleton mPuzzleAnim = null!;

    /// <summary>Speed of the animation for the right object, as a multiple of its normal speed.</summary>
    [Field] float mFoundSpeed = 1;

    Action<OO_Content>? OnTap;
    SpineAnimationName? mAnimations;

    /// <summary>True if this is the object that the player has to find.</summary>
    public bool IsOddOne { get; private set; }

    public void InitializeSpine(bool isOdd, Action<OO_Content> tapCallback, SpineAnimationName look)
    {
        IsOddOne = isOdd;
        OnTap = tapCallback;
        mAnimations = look;
        mPuzzleAnim.Node.Active = true;
        mPuzzleAnim.Play(track: 0, look.SpineIdle, loop: true);
    }

    /// <summary>Shows a still image. Only an animated object can be the one that the player has to find.</summary>
    public void Initialize(Action<OO_Content> tapCallback, Sprite picture)
    {
        OnTap = tapCallback;
        ContentImage.Sprite = picture;
    }

    public void OnButtonTap() => OnTap?.Invoke(this);

    public void DisableTaps() => ConentButton.Enabled = false;

    /// <summary>Plays the animation for the right object. Returns its length in seconds.</summary>
    public float PlayCorrectTapAnim()
    {
        mPuzzleAnim.Speed = mFoundSpeed;
        return mPuzzleAnim.Play(track: 0, mAnimations!.SpineSelected, loop: false).Length / mFoundSpeed;
    }
}
