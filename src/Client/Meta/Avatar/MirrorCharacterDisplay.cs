namespace Client;

/// <summary>A place before the mirror, where a popup shows an outfit.</summary>
public sealed class MirrorCharacterDisplay
{
    const string kDefault = "default", kBase = "base";

    public Node m_parent = null!;
    public Skeleton m_characterGraphic = null!;
    public Label? m_outFitName;

    /// <param name="color">Dyes him; none leaves him as he is.</param>
    public void SetCharacterAvatar(Color? color, string hatId, string skinId)
    {
        m_parent.Active = true;
        string[] worn = [kDefault, kBase, .. ((string[])[skinId, hatId]).Where(part => part != "")];
        m_characterGraphic.Wear(worn);
        if (color is { } dye) m_characterGraphic.Tone(kBase, dye);
    }

    public void SetCharacterAnimation(string animationName) => m_characterGraphic.Play(0, animationName, true);

    public void SetOutFitName(string name)
    {
        if (m_outFitName != null) m_outFitName.Text = name;
    }

    public void Hide()
    {
        if (m_parent.IsAlive()) m_parent.Active = false;
    }
}
