using QZ_MiniTasks;

namespace Client;

/// <summary>A badge that hops up when I have knocked somebody out, or helped.</summary>
public sealed class PumbleWarTargetKilled : PopUp
{
    const float kStays = 1.5f;

    [Field] Node sprKill = null!;
    [Field] Node sprAssist = null!;

    public override void OnPush(Data data)
    {
        PushFinished();
        OnRefresh(data);
    }

    public override void OnRefresh(Data data)
    {
        bool isAssist = data.TryGet<bool>("assist", out var helped) && helped;
        (sprKill.Active, sprAssist.Active) = (!isAssist, isAssist);
        QZ_SoundManager.Instance.PlayAudioClip(isAssist ? "Score_Assist" : "Score_Out");
        var badge = isAssist ? sprAssist : sprKill;
        badge.Scale = new(0.4f, 0.4f);
        badge.ScaleTo(1, 1, 0.25f).With(Ease.OutBack);
        Unschedule(Close);
        Schedule(Close, kStays);
    }

    public override void OnPop() => PopFinished();

    void Close() => UIManager.Instance.CloseScreen(id, false);
}
