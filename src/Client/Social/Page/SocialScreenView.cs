using System.Collections;
using Client;
using QZ_MiniTasks;

namespace VelMora.UI;

/// <summary>The social page, with a tab for the game's pages and one for featured videos and images.</summary>
public sealed class SocialScreenView : PopUp
{
    static readonly string[] sHeadings = ["FOLLOW OUR SOCIALS", "FEATURE"];

    [Field] TabGroup tabGroup = null!;
    [Field] Button backBtn = null!;
    [Field] Label m_screenHeadingTxt = null!;

    public override void OnSetup()
    {
        tabGroup.Init(OnTabChanged);
        backBtn.Tapped += OnBackBtnTap;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        Run(Begin());
    }

    public override void OnPop() => PopFinished();

    /// <summary>Selects the first tab once the tabs have registered with their group, which they do in their first frame.</summary>
    IEnumerator Begin()
    {
        while (tabGroup.GetTabCount() == 0) yield return null;
        tabGroup.SelectTab();
    }

    void OnTabChanged(int tab, Node? page)
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        m_screenHeadingTxt.Term = sHeadings[tab];
    }

    void OnBackBtnTap() => Fader.ChangeBehind(() => WayBack.From(id));
}
