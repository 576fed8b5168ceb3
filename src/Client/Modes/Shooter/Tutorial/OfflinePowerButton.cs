/*
 * Runs the power-up button through its cycle: lit, used, running down, resting. SetPowerGlow arms
 * it, and a tap or the key then leads to ActivatePowerUp, which raises Used. Pressing doesn't
 * start the countdown; that takes a call to SetFTUEPowerActiveTime, whose routine raises Ended
 * when the time is up and Rested after the pause. Interactable is the gate for both tap and key.
 */
using System.Collections;
using Protocol.Rooms;

namespace Client;

/// <summary>The power-up button where no room counts its times: it glows for what it holds, runs down and rests.</summary>
public sealed class OfflinePowerButton : Component
{
    const string kKey = "E";
    const float kRests = 10;

    [Field] Button ActivatePowerUpBtn = null!;
    [Field] Image mIcon = null!;
    [Field] Image mTime = null!;
    [Field] Label mWait = null!;
    [Field] Node mContent = null!;
    [Field] Node mGlow = null!;
    [Field] GrenadeAim mGrenade = null!;

    /// <summary>
    /// The running countdown, kept so that a new one or a reset can stop it.
    /// </summary>
    Routine? mActive;

    /// <summary>The power-up is used.</summary>
    public Action? Used { get; set; }
    /// <summary>It works no longer; and it may be filled again.</summary>
    public Action? Ended { get; set; }
    public Action? Rested { get; set; }

    public void ShowPowerButton(bool shown) => Node.Active = shown;

    /// <summary>Lights up for what has been picked up, and can be pressed.</summary>
    public void SetPowerGlow(bool shown, string kind)
    {
        mGlow.Active = shown;
        mContent.Active = shown;
        // A grenade is aimed instead of tapped, so it turns on the aim control and leaves the
        // button itself locked, for the key as well.
        bool isGrenade = shown && kind == Powerup.GRENADE;
        ActivatePowerUpBtn.Interactable = shown && !isGrenade;
        mGrenade.Node.Active = isGrenade;
        // Turning the glow off leaves the ring and the waiting text as they are.
        if (!shown) return;
        mWait.Text = "";
        mTime.Fill = 1;
        mIcon.Sprite = Content.Get<Sprite>(PowerUpEffects.IconOf(kind));
        Node.Punch(new(0.25f, 0.25f), 0.4f);
        QZ_MiniTasks.QZ_SoundManager.Instance.PlayAudioClip("Power_Taken");
    }

    /// <summary>
    /// Stops the countdown midway, so the events it hasn't reached yet aren't raised. The button is
    /// hidden on death and shown again only in the arena; elsewhere a reset without death leaves
    /// its visibility alone.
    /// </summary>
    public void ReSetPowerUpButtonInfo(bool isMyPlayerDeath)
    {
        Stop(mActive);
        SetPowerGlow(false, "");
        mWait.Text = "";
        if (isMyPlayerDeath) ShowPowerButton(false);
        else if (PWTutorialGameManager.IsArena) ShowPowerButton(true);
    }

    /// <summary>The ring runs down while it works, then it counts its rest.</summary>
    public void SetFTUEPowerActiveTime(float fTimeLeft, float fTimeFull)
    {
        // Otherwise two countdowns would write to the same ring and text.
        Stop(mActive);
        mActive = Run(Pass(fTimeLeft, fTimeFull));
    }

    protected override void OnCreated() => ActivatePowerUpBtn.Tapped += ActivatePowerUp;

    protected override void OnFrame()
    {
        if (ActivatePowerUpBtn.Interactable && Keys.WentDown(kKey)) ActivatePowerUp();
    }

    void ActivatePowerUp()
    {
        if (!ActivatePowerUpBtn.Interactable || PWTutorialGameManager.Instance is not { mainPlayer: not null } manager) return;
        // Locked before anyone is told, so one charge can't be used twice.
        ActivatePowerUpBtn.Interactable = false;
        manager.isPowerupButtonTap = true;
        GameActionManager.OnBoardingAction.OnHealthPower?.Invoke();
        Used?.Invoke();
    }

    IEnumerator Pass(float left, float full)
    {
        mContent.Active = true;
        for (; left > 0; left -= Clock.Delta)
        {
            // With 3 left of 6 the ring starts half full. A full time of zero gives an empty ring
            // instead of a division by zero.
            mTime.Fill = full > 0 ? left / full : 0;
            yield return null;
        }
        mContent.Active = false;
        Ended?.Invoke();
        for (float rest = kRests; rest > 0; rest -= Clock.Delta)
        {
            // Rounded up, so the rest starts at 10, and its last fraction still reads 1 rather
            // than 0.
            string text = $"{(int)MathF.Ceiling(rest)}";
            if (mWait.Text != text) mWait.Text = text;
            yield return null;
        }
        mWait.Text = "";
        Rested?.Invoke();
    }
}
