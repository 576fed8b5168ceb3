namespace Client;

/// <summary>The lightning that runs over one of the floors.</summary>
public sealed class ElectricWaveScripts : Component
{
    const float kFadeTime = 1.2f;

    Skeleton? Look => Node.GetBelow<Skeleton>(includeInactive: true);

    protected override void OnEnabled()
    {
        Look?.Alpha = 1;
        Look?.Play(track: 0, "wave", loop: true);
    }

    public void FadeOutAnim(float Delay) => Look?.FadeTo(0, kFadeTime).After(Delay).OnEnd(() => Node.Active = false);
}
