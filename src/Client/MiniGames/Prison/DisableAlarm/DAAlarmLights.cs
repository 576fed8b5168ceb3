using QZ_MiniTasks;

namespace JB_MiniTasks.DisableAlarm;

/// <summary>A light of the alarm and its button, which the player has to press while the moving bar is over the light.</summary>
public sealed class DAAlarmLights : Component
{
    static readonly Color sDisabledColor = Color.White with { A = 0.35f };

    [Field] Image ButtonImage = null!, LightImage = null!;

    /// <summary>Sprites for each <see cref="AlarmLightState"/>, in that order.</summary>
    [Field] List<Sprite> mButtonLooks = [], mLightLooks = [];
    [Field] Sound NegativeFeedback = null!, PositiveFeedback = null!;
    [Field] float ResetDelay = 1;

    Action? OnTapCallback;

    public AlarmLightState mState { get; private set; }

    public void Initialize(Action callback)
    {
        OnTapCallback = callback;
        ResetState();
    }

    public void OnTap()
    {
        if (mState == AlarmLightState.Active)
        {
            QZ_SoundManager.Instance.PlayAudioClip(PositiveFeedback, shouldUseSecondAudioSource: true);
            SetButtonImage(AlarmLightState.Tapped, Color.White);
            OnTapCallback?.Invoke();
        }
        else if (mState == AlarmLightState.Inactive)
        {
            QZ_SoundManager.Instance.PlayAudioClip(NegativeFeedback, shouldUseSecondAudioSource: true);
            SetButtonImage(AlarmLightState.Disabled, sDisabledColor);
            this.After(ResetDelay, ResetState);
        }
    }

    protected override void OnTriggerEnter(Collider other) => FollowBar(AlarmLightState.Active);
    protected override void OnTriggerLeave(Collider other) => FollowBar(AlarmLightState.Inactive);

    void FollowBar(AlarmLightState state)
    {
        // The bar doesn't change a light that is done or blocked.
        if (mState is AlarmLightState.Active or AlarmLightState.Inactive) SetButtonImage(state, Color.White);
    }

    /// <summary>Makes the light wait until the bar reaches it. A bar that is over the light already doesn't count.</summary>
    void ResetState() => SetButtonImage(AlarmLightState.Inactive, Color.White);

    void SetButtonImage(AlarmLightState state, Color color)
    {
        mState = state;
        ButtonImage.Sprite = mButtonLooks[(int)state];
        LightImage.Sprite = mLightLooks[(int)state];
        ButtonImage.Color = LightImage.Color = color;
    }
}
