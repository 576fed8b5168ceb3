namespace Client;

/// <summary>Background of the screens with a row of hero cards.</summary>
public sealed class StarBGScript : Component
{
    [Field] Node m_parent = null!;

    Node? m_bg;

    protected override void OnCreated() => SetBG();

    public void SetBG() => m_bg ??= IconManager.Instance.SetStarBackground(index: 0, m_parent);
}
