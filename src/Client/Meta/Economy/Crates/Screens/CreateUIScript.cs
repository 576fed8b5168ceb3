/*
 * Dresses a crate picture by name through IconManager; the Open flag is read only while SetCrateUI
 * runs, so changing it later shows nothing until the next call.
 */
namespace Client;

/// <summary>Image of a crate, composed of body, lid and ornament.</summary>
public sealed class CreateUIScript : Component
{
    [Field] Image m_CardBox_Base = null!;
    [Field] Image m_CardBox_Top = null!;
    [Field] Image? m_CardBoxStar;
    [Field] bool Open;

    public void SetCrateUI(string crateName)
    {
        m_CardBox_Base.Sprite = IconManager.Instance.GetCrateSprite(crateName, "bottom");
        m_CardBox_Top.Sprite = IconManager.Instance.GetCrateSprite(crateName, Open ? "topOpen" : "top");
        // Crates without an ornament leave this null.
        if (m_CardBoxStar != null) m_CardBoxStar.Sprite = IconManager.Instance.GetCrateSprite(crateName, "star1");
    }
}
