using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>A page with rules of the island mode: two images, each with a text.</summary>
public sealed class SquadTutorialPanel : Component
{
    [Field] Image m_tutoImage1 = null!;
    [Field] Image m_tutoImage2 = null!;
    [Field] Label m_tutoMessage1 = null!;
    [Field] Label m_tutoMessage2 = null!;
    [Field] List<Sprite> m_tutorial1Images = [];
    [Field] List<Sprite> m_tutorial2Images = [];

    public void InitializeSquadTutorial(QZTutorialPanelType panel)
    {
        // Despite its name, eHumans stands for the first page.
        bool isFirst = panel == QZTutorialPanelType.eHumans;
        var pictures = isFirst ? m_tutorial1Images : m_tutorial2Images;
        m_tutoImage1.Sprite = pictures[0];
        m_tutoImage2.Sprite = pictures[1];
        m_tutoMessage1.Text = isFirst ? SQUAD_TASK_TUTO : SQUAD_VOTE_TUTO;
        m_tutoMessage2.Text = isFirst ? SQUAD_BUZZER_TUTO : SQUAD_WIN_TUTO;
    }
}
