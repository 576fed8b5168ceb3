namespace Client;

/// <summary>The background that all hero screens share.</summary>
public sealed class StarBGScript : Component
{
    [Field] Node m_parent = null!;

    Node? m_bg;

    protected override void OnCreated() => SetBG();

    public void SetBG() => m_bg ??= IconManager.Instance.SetStarBackground(0, m_parent);
}
