using QZ_MiniTasks;

namespace JB_MiniTasks.DisableAlarm;

/// <summary>Mini-game in which the player silences an alarm by pressing the button of each light while the bar is over the light.</summary>
public sealed class DAGameManager : QZMiniTaskBaseDetails
{
    const float kBarReach = 220, kGlowTime = 0.75f, kHintDelay = 1, kRepeatedHintDelay = 3.5f;
    static readonly Color sActiveColor = new(0, 1, 0), sInactiveColor = new(0.03f, 0.17f, 0.02f);

    [Field] Node MovingBar = null!;
    [Field] List<DAAlarmLights> AlarmLights = [];
    [Field] Label AlarmText = null!;
    [Field] Image SirenLight = null!, SirenGlow = null!;
    [Field] Sprite SirenOn = null!, SirenOff = null!;
    [Field] HintRing mHint = null!;
    [Field] Sound SirenSound = null!, m_inactiveStateClip = null!;
    [Field] float BarMovementDuration = 4;

    /// <summary>Number of lights that aren't done yet.</summary>
    int mAlarmLightCount;

    protected override void OnEnabled()
    {
        Show("ACTIVE", sActiveColor, SirenOn);
        mAlarmLightCount = AlarmLights.Count;
        foreach (var light in AlarmLights) light.Initialize(OnTap);
        QZ_SoundManager.Instance.PlayAudioClip(SirenSound, shouldUseSecondAudioSource: false, shouldLoop: true);
        SirenGlow.Node.Active = true;
        SirenGlow.Alpha = 1;
        SirenGlow.FadeTo(0, kGlowTime).Loop(times: -1, LoopKind.Back);
        MovingBar.Position = new(-kBarReach, 0);
        MovingBar.MoveTo(kBarReach, y: null, BarMovementDuration).With(Ease.Linear).Loop(times: -1, LoopKind.Back);
        ShowTutorial(kHintDelay);
    }

    protected override void OnDisabled()
    {
        Tween.StopAll(MovingBar);
        Tween.StopAll(SirenGlow.Node);
        QZ_SoundManager.Instance.StopAudioClip(SirenSound);
    }

    /// <summary>Called after a tap on a button: hides the hint, and shows it again after a longer pause.</summary>
    public void CancelTuorial()
    {
        if (mAlarmLightCount > 0) ShowTutorial(kRepeatedHintDelay);
    }

    /// <summary>Hides the hint. After a delay in seconds, it points at the button of the first light that isn't done.</summary>
    void ShowTutorial(float after)
    {
        var next = AlarmLights.Find(light => light.mState != AlarmLightState.Tapped)!;
        mHint.Node.Position = mHint.Node.Position with { X = next.Node.Position.X };
        mHint.Show(after);
    }

    /// <summary>Called when the player has pressed a button at the right moment. The last light turns off the alarm.</summary>
    void OnTap()
    {
        mAlarmLightCount--;
        if (mAlarmLightCount > 0) return;
        Show("INACTIVE", sInactiveColor, SirenOff);
        SirenGlow.Node.Active = false;
        mHint.Hide();
        QZ_SoundManager.Instance.StopAllSFXAudio();
        QZ_SoundManager.Instance.PlayAudioClip(m_inactiveStateClip);
        Host.EndMiniTask(delay: 2);
    }

    void Show(string term, Color color, Sprite siren)
    {
        AlarmText.Text = $"* {Texts.Find(term)} *";
        AlarmText.Color = color;
        SirenLight.Sprite = siren;
    }
}
