using QZ_MiniTasks;

namespace Client;

/// <summary>Big words on a ribbon for a special moment; they go by themselves.</summary>
public abstract class ShoutPopUp : PopUp
{
    [Field] Node mRibbon = null!;
    [Field] float mStays = 2.5f;

    protected abstract string SoundKey { get; }

    public abstract void InitializeUI(Data data);

    public override void OnPush(Data data)
    {
        PushFinished();
        OnRefresh(data);
    }

    public override void OnRefresh(Data data)
    {
        InitializeUI(data);
        // a shout hides what is said
        PWConsoleMessageScript.Instance?.HideConsoleMessage();
        QZ_SoundManager.Instance.PlayAudioClip(GetAudioClip(SoundKey), shouldUseSecondAudioSource: true);
        mRibbon.Scale = new(1.5f, 1.5f);
        mRibbon.ScaleTo(1, 1, 0.18f);
        Unschedule();
        Schedule(() => mRibbon.ScaleTo(1.2f, 0, 0.15f).With(Ease.InBack), mStays - 0.15f);
        Schedule(ClosedButtonOnTap, mStays);
    }

    public override void OnPop() => PopFinished();

    public void ClosedButtonOnTap() => UIManager.Instance.CloseScreenById(id.name);

    static Sound? GetAudioClip(string key) => PumbleWarSoundManager.Instance?.GetAudioByKey(key);
}
