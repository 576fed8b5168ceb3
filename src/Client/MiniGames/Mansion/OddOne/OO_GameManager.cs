/*
 * Runs one round of the search. After a short delay the table is filled, and the idle animation it
 * returns for the odd object is played as the hint. The cells report their taps to ButtonTapped,
 * which either repeats the request or ends the round.
 */
namespace QZ_MiniTasks.OddOne;

/// <summary>Mini-game that shows an object. The player has to find it among many similar ones.</summary>
public sealed class OO_GameManager : QZMiniTaskBaseDetails
{
    const float kStartDelay = 0.2f, kGrowTime = 0.3f, kHintScale = 0.8f;

    [Field] OO_TableManager TableManager = null!;
    [Field] Skeleton HintSpine = null!;
    [Field] HintBanner HintBGImage = null!;

    protected override void OnEnabled()
    {
        // Keeps the hint invisible until SetHintImage has an animation for it and lets it grow.
        HintSpine.Node.Scale = Vector2.Zero;
        this.After(kStartDelay, () =>
        {
            string animationOfOddOne = TableManager.SetUpTable(ButtonTapped);
            SetHintImage(animationOfOddOne);
        });
    }

    void SetHintImage(string spineAnimName)
    {
        HintSpine.Play(track: 0, spineAnimName, loop: true);
        HintSpine.Node.ScaleTo(kHintScale, kHintScale, kGrowTime);
        HintBGImage.Show("FIND_OBJECT", Color.White, delay: 1, duration: 1);
    }

    void ButtonTapped(OO_Content cell)
    {
        if (!cell.IsOddOne)
        {
            Host.PlayAudioClipFor(QZCommonSounds.eWrongInputClip);
            ShowInputFeedback(isPositive: false, cell.Node);
            HintBGImage.Show("FIND_THIS_OBJECT", Color.White, delay: 0, duration: 2);
            return;
        }
        Host.PlayAudioClipFor(QZCommonSounds.eButtonPressClip);
        // The mini-game ends with a delay, so further taps must be blocked first.
        TableManager.DisableTaps();
        float animationLength = cell.PlayCorrectTapAnim();
        // The length already includes the playback speed: a clip of 2 s at speed 2 takes 1 s,
        // which gives a delay of 1.5 s.
        Host.EndMiniTask(delay: animationLength + 0.5f);
        HintBGImage.Show("OBJECT_FOUND", Color.White, delay: 0, duration: 2);
    }
}
