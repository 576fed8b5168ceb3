namespace Client;

/// <summary>An arrow that fades in and out in green.</summary>
public sealed class EscolaterArrowScript : Component
{
    static readonly Color transparent = new(0, 1, 0, 0);

    protected override void OnFirstFrame() => Node.Get<Image>()?.TintTo(transparent, 1).Loop(times: -1, LoopKind.Back).With(Ease.InOutQuad);
}
