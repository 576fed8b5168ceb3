namespace Client;

/// <summary>An arrow that comes and goes in green.</summary>
public sealed class EscolaterArrowScript : Component
{
    static readonly Color gone = new(0, 1, 0, 0);

    protected override void OnFirstFrame() => Node.Get<Image>()?.TintTo(gone, 1).Loop(-1, LoopKind.Back).With(Ease.InOutQuad);
}
