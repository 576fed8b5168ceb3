namespace Client;

/// <summary>The icon that spins next to the local player's head when they change their weapon.</summary>
sealed class WeaponSwitchIcon(Node sign, Node icon)
{
    const float kAppearTime = 0.2f, kStayTime = 0.8f, kLeaveTime = 0.15f, kTurnTime = 2;

    Tween? tweenRotate, tweenScale;

    public void PlaySwitchAnim()
    {
        Hide();
        sign.Active = true;
        sign.Scale = Vector2.Zero;
        icon.Angle = 0;
        tweenRotate = icon.TurnTo(-360, kTurnTime, wholeTurns: true).With(Ease.Linear);
        tweenScale = Tween.Row(sign.ScaleTo(1, 1, kAppearTime).With(Ease.OutBack), Tween.Wait(kStayTime), sign.ScaleTo(0, 0, kLeaveTime)).OnEnd(Hide);
    }

    void Hide()
    {
        tweenRotate?.Stop();
        tweenScale?.Stop();
        sign.Active = false;
    }
}
