/*
 * Fills the panel with the icon, key hints and rules of one game, then slides it in from the
 * right; while enabled, it keeps the voice chat display behind it.
 */
using QZ_MiniTasks;

namespace Client;

/// <summary>Shows the rules of the next game as pictures on a washing line.</summary>
public sealed class DPGMiniGameFtueScreen : Component
{
    const float kSlideDistance = 2200, kSlideTime = 0.4f;

    [Field] DPGUIBackgroundHandler m_backgroundHandler = null!;
    [Field] List<Image> mPictures = [];
    [Field] List<Label> mWords = [];
    [Field] Image m_screenHdrIcon = null!;
    [Field] Node mPanelHolder = null!, mWalkKeys = null!, mPassKey = null!;

    protected override void OnEnabled() => VoiceChatUIManager.GetInstance()?.PutBehind(isBehind: true);
    protected override void OnDisabled() => VoiceChatUIManager.GetInstance()?.PutBehind(isBehind: false);

    public void InitializeScreen(string gameId)
    {
        // A game without info leaves the screen as it was, with no slide or sound.
        if (DPGUIColorInfoHandler.GetGameInfoFor(gameId) is not { } game) return;
        m_backgroundHandler.UseMySquadColor();
        m_screenHdrIcon.Sprite = game.GameIcon;
        // The only game with a button is Pass the Bomb.
        mPassKey.Active = game.HasButton;
        mWalkKeys.Active = !game.HasButton;
        // The number of labels limits the rules shown: with three labels, a fourth rule is
        // dropped. Each label needs a picture at the same index.
        foreach (var (i, rule) in game.Rules.Take(mWords.Count).Index())
        {
            mPictures[i].Sprite = rule.TutorialBigIcon;
            mWords[i].Text = ScriptLocalization.Get(rule.TutorialDescKey);
        }
        // The target is the panel's own position, so it must be at rest here: from X = 100 it
        // jumps to 2300 and slides back.
        float endX = mPanelHolder.Position.X;
        mPanelHolder.Position = mPanelHolder.Position with { X = endX + kSlideDistance };
        mPanelHolder.MoveTo(endX, y: null, kSlideTime).With(Ease.OutBack);
        QZ_SoundManager.Instance.PlayAudioClip("Card_Flip");
    }
}
