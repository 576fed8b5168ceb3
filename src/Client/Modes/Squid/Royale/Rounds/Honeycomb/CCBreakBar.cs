using System.Collections;

namespace Client;

/// <summary>A needle runs to and fro; stopped on the green it breaks off a piece, beside it the whole biscuit.</summary>
public sealed class CCBreakBar : Component
{
    const float kHalf = 273, GreenRange = 0.3f, kFaster = 0.15f, kFastest = 0.6f, kLook = 0.3f;

    [Field] Node MovingBarImage = null!;
    [Field] Rect GreenRangeImage = null!;
    [Field] Button Stage2Button = null!;

    float MovingBarDuration = 1, mLow, mTime;
    bool isTapped = true;

    public Action<bool>? OnTapCallback { get; set; }

    float Share => 1 - MathF.Abs(1 - mTime / MovingBarDuration % 2);
    bool IsOnGreen => Share >= mLow - 0.01f && Share <= mLow + GreenRange + 0.01f;

    protected override void OnCreated()
    {
        Stage2Button.Tapped += OnTap;
        Stage2Button.Node.Active = false;
    }

    protected override void OnFrame()
    {
        if (isTapped) return;
        mTime += Clock.Delta;
        MovingBarImage.Position = MovingBarImage.Position with { X = (Share * 2 - 1) * kHalf };
    }

    /// <param name="movingBarDuration">Seconds from one end to the other.</param>
    public void Initialize(float movingBarDuration)
    {
        MovingBarDuration = movingBarDuration;
        Stage2Button.Node.Active = true;
        mLow = 0.1f + App.Random.NextSingle() * 0.6f;
        GreenRangeImage.Position = GreenRangeImage.Position with { X = (mLow + GreenRange / 2) * 2 * kHalf };
        (mTime, isTapped) = (0, false);
    }

    public void StopMovingBar()
    {
        isTapped = true;
        Stage2Button.Node.Active = false;
    }

    /// <summary>For who plays by itself.</summary>
    public void TapOnGreen()
    {
        if (!isTapped && IsOnGreen && Share > mLow + 0.1f && Share < mLow + 0.2f) OnTap();
    }

    void OnTap()
    {
        if (!isTapped) Run(Stop());
    }

    IEnumerator Stop()
    {
        isTapped = true;
        bool isHit = IsOnGreen;
        yield return Wait.Seconds(kLook);
        OnTapCallback?.Invoke(isHit);
        if (!isHit) yield break;
        yield return Wait.Seconds(kLook);
        if (Stage2Button.Node.Active) Initialize(MathF.Max(kFastest, MovingBarDuration - kFaster));
    }
}
