/*
 * Pops the sign up, holds it and shrinks it away within 1.15 seconds, after which Hide also stops
 * the icon's turn.
 */
namespace Client;

/// <summary>The sign that spins beside my head when I take another weapon.</summary>
sealed class WeaponSwitchSign(Node sign, Node icon)
{
    const float kAppears = 0.2f, kStays = 0.8f, kLeaves = 0.15f, kTurn = 2;

    Tween? tweenRotate, tweenScale;

    public void PlaySwitchAnim()
    {
        // Stops the tweens of an earlier call, which could otherwise scale or hide the sign during
        // this run.
        Hide();
        sign.Active = true;
        sign.Scale = Vector2.Zero;
        icon.Angle = 0;
        tweenRotate = icon.TurnTo(-360, kTurn, wholeTurns: true).With(Ease.Linear);
        tweenScale = Tween.Row(sign.ScaleTo(1, 1, kAppears).With(Ease.OutBack), Tween.Wait(kStays), sign.ScaleTo(0, 0, kLeaves)).OnEnd(Hide);
    }

    void Hide()
    {
        tweenRotate?.Stop();
        tweenScale?.Stop();
        sign.Active = false;
    }
}
