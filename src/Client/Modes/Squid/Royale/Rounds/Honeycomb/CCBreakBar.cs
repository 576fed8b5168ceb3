using System.Collections;

namespace Client;

/// <summary>A needle runs to and fro; stopped on the green it breaks off a piece, beside it the whole biscuit.</summary>
public sealed class CCBreakBar : Component
{
    const float kHalf = 273, GreenRange = 0.3f, kFaster = 0.15f, kFastest = 0.6f, kLook = 0.3f;

    /// <summary>Half of what is drawn of the needle.</summary>
    const float kNeedle = 11;

    [Field] Image MovingBarImage = null!, GreenRangeImage = null!;
    [Field] Button Stage2Button = null!;

    Tween? MovingBarTween;
    float MovingBarDuration = 1;
    bool isTapped = true;

    public Action<bool>? OnTapCallback { get; set; }

    protected override void OnCreated()
    {
        Stage2Button.Tapped += OnTap;
        Stage2Button.Node.Active = false;
    }

    /// <param name="movingBarDuration">Seconds from one end to the other.</param>
    public void Initialize(float movingBarDuration)
    {
        MovingBarDuration = movingBarDuration;
        Stage2Button.Node.Active = true;
        float low = 0.1f + App.Random.NextSingle() * 0.6f;
        GreenRangeImage.Node.Position = GreenRangeImage.Node.Position with { X = (low + GreenRange / 2) * 2 * kHalf };
        MovingBarImage.Node.Position = MovingBarImage.Node.Position with { X = -kHalf };
        MovingBarTween = MovingBarImage.Node.MoveTo(kHalf, null, MovingBarDuration).With(Ease.Linear).Loop(-1, LoopKind.Back);
        isTapped = false;
    }

    public void StopMovingBar()
    {
        isTapped = true;
        MovingBarTween?.Stop();
        Stage2Button.Node.Active = false;
    }

    /// <summary>For who plays by itself.</summary>
    public void TapOnGreen()
    {
        if (!isTapped && RectOverlap(MovingBarImage.Node.Rect!, GreenRangeImage.Node.Rect!)) OnTap();
    }

    /// <summary>A needle that touches the green with its edge is on it. Its own rectangle is as large as the sheet that it is drawn on.</summary>
    static bool RectOverlap(Rect firstRect, Rect secondRect) =>
        MathF.Abs(firstRect.Box.Center.X - secondRect.Box.Center.X) <= secondRect.Box.Width / 2 + kNeedle;

    void OnTap()
    {
        if (!isTapped) Run(Stop());
    }

    IEnumerator Stop()
    {
        isTapped = true;
        MovingBarTween?.Stop();
        bool isHit = RectOverlap(MovingBarImage.Node.Rect!, GreenRangeImage.Node.Rect!);
        yield return Wait.Seconds(kLook);
        OnTapCallback?.Invoke(isHit);
        if (!isHit) yield break;
        yield return Wait.Seconds(kLook);
        if (Stage2Button.Node.Active) Initialize(MathF.Max(kFastest, MovingBarDuration - kFaster));
    }
}
