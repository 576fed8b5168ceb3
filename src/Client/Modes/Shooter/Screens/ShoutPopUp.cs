using QZ_MiniTasks;

namespace Client;

/// <summary>Big words on a ribbon for a special moment; they go by themselves.</summary>
public abstract class ShoutPopUp : PopUp
{
    [Field] Node mRibbon = null!;
    [Field] Label mText = null!;

    protected virtual float Stays => 2.5f;
    protected abstract string WordsFor(Data data);

    public override void OnPush(Data data)
    {
        PushFinished();
        OnRefresh(data);
    }

    public override void OnRefresh(Data data)
    {
        mText.Text = WordsFor(data).ToUpperInvariant();
        QZ_SoundManager.Instance.PlayAudioClip("SpecialKill");
        mRibbon.Scale = new(1.5f, 1.5f);
        mRibbon.ScaleTo(1, 1, 0.18f);
        Unschedule(Close);
        Schedule(Close, Stays);
    }

    public override void OnPop() => PopFinished();

    void Close() => UIManager.Instance.CloseScreen(id, false);
}
