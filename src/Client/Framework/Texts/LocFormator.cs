namespace Client;

/// <summary>Shows a localised text in which some words have another colour.</summary>
public sealed class LocFormator : Component
{
    [Term] string m_tutorialString = "";
    [Field] Label? m_text;
    [Field] string colorStart = "<color=#0080DE>";
    [Field] string colorEnd = "</color>";

    protected override void OnFirstFrame()
    {
        if (m_text != null) m_text.Text = ScriptLocalization.Format(m_tutorialString, colorStart, colorEnd);
    }
}
