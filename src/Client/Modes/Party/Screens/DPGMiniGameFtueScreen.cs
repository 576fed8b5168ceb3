using QZ_MiniTasks;

namespace Client;

/// <summary>The rules of the game that comes, pegged on a washing line.</summary>
public sealed class DPGMiniGameFtueScreen : Component
{
    const float kReel = 2200, kReels = 0.4f;

    [Field] DPGUIBackgroundHandler m_backgroundHandler = null!;
    [Field] List<Image> mPictures = [];
    [Field] List<Label> mWords = [];
    [Field] Image m_screenHdrIcon = null!;
    [Field] Node mPanelHolder = null!, mWalkKeys = null!, mPassKey = null!;

    protected override void OnEnabled() => VoiceChatUIManager.GetInstance()?.PutBehind(true);
    protected override void OnDisabled() => VoiceChatUIManager.GetInstance()?.PutBehind(false);

    public void InitializeScreen(string gameId)
    {
        if (DPGUIColorInfoHandler.GetGameInfoFor(gameId) is not { } game) return;
        m_backgroundHandler.WearMine();
        m_screenHdrIcon.Sprite = game.GameIcon;
        (mPassKey.Active, mWalkKeys.Active) = (game.HasButton, !game.HasButton);
        foreach (var (i, rule) in game.Rules.Take(mWords.Count).Index())
        {
            mPictures[i].Sprite = rule.TutorialBigIcon;
            mWords[i].Text = ScriptLocalization.Get(rule.TutorialDescKey);
        }
        float hangs = mPanelHolder.Position.X;
        mPanelHolder.Position = mPanelHolder.Position with { X = hangs + kReel };
        mPanelHolder.MoveTo(hangs, null, kReels).With(Ease.OutBack);
        QZ_SoundManager.Instance.PlayAudioClip("Card_Flip");
    }
}
