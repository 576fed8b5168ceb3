using System.Collections;

namespace Client;

/// <summary>The bar with the moving needle. If the player stops the needle in the green range, a piece comes off; otherwise the whole biscuit breaks.</summary>
public sealed class CCBreakBar : Component
{
    const float kHalfWidth = 273, GreenRange = 0.3f, kTimeReduction = 0.15f, kMinTime = 0.6f, kResultDelay = 0.3f;

    /// <summary>Half the width of the visible needle.</summary>
    const float kHalfNeedleWidth = 11;

    [Field] Image MovingBarImage = null!, GreenRangeImage = null!;
    [Field] Button Stage2Button = null!;

    Tween? MovingBarTween;
    float MovingBarDuration = 1;

    /// <summary>True while the needle stands still: after a tap, and while the bar isn't in use.</summary>
    bool isTapped = true;

    public Action<bool>? OnTapCallback { get; set; }

    protected override void OnCreated()
    {
        Stage2Button.Tapped += OnTap;
        Stage2Button.Node.Active = false;
    }

    /// <param name="movingBarDuration">Seconds in which the needle moves from one end of the bar to the other.</param>
    public void Initialize(float movingBarDuration)
    {
        MovingBarDuration = movingBarDuration;
        Stage2Button.Node.Active = true;
        // Shares of the bar's width, from its left end. The green range begins between 0.1 and 0.7, so it never goes beyond the right end.
        float start = 0.1f + App.Random.NextSingle() * 0.6f;
        float middle = start + GreenRange / 2;
        // The position of the green range counts from the bar's left end, that of the needle from its middle.
        GreenRangeImage.Node.Position = GreenRangeImage.Node.Position with { X = middle * 2 * kHalfWidth };
        MovingBarImage.Node.Position = MovingBarImage.Node.Position with { X = -kHalfWidth };
        MovingBarTween = MovingBarImage.Node.MoveTo(kHalfWidth, y: null, MovingBarDuration).With(Ease.Linear).Loop(times: -1, LoopKind.Back);
        isTapped = false;
    }

    public void StopMovingBar()
    {
        isTapped = true;
        MovingBarTween?.Stop();
        Stage2Button.Node.Active = false;
    }

    /// <summary>Stops the needle if it is in the green range. Called by the autopilot.</summary>
    public void TapOnGreen()
    {
        if (!isTapped && RectOverlap(MovingBarImage.Node.Rect!, GreenRangeImage.Node.Rect!)) OnTap();
    }

    /// <summary>Whether the needle touches the green range. The width of the needle's rectangle doesn't count, since its image has empty margins.</summary>
    /// <param name="firstRect">The needle.</param>
    /// <param name="secondRect">The green range.</param>
    static bool RectOverlap(Rect firstRect, Rect secondRect) =>
        MathF.Abs(firstRect.Box.Center.X - secondRect.Box.Center.X) <= secondRect.Box.Width / 2 + kHalfNeedleWidth;

    void OnTap()
    {
        if (!isTapped) Run(StopNeedleAndReportHit());
    }

    IEnumerator StopNeedleAndReportHit()
    {
        isTapped = true;
        MovingBarTween?.Stop();
        bool isHit = RectOverlap(MovingBarImage.Node.Rect!, GreenRangeImage.Node.Rect!);
        yield return Wait.Seconds(kResultDelay);
        OnTapCallback?.Invoke(isHit);
        if (!isHit) yield break;
        yield return Wait.Seconds(kResultDelay);
        // The button disappears with the last piece.
        if (Stage2Button.Node.Active) Initialize(MathF.Max(kMinTime, MovingBarDuration - kTimeReduction));
    }
}
