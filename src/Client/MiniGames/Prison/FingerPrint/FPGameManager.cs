using Client;
using QZ_MiniTasks;

namespace JB_MiniTasks.FingerPrint;

/// <summary>Mini-game in which the player holds a finger on the scanner until it has identified the culprit.</summary>
public sealed class FPGameManager : QZMiniTaskBaseDetails
{
    /// <summary>Time in which a letter of the record is written, as a share of the scan's duration.</summary>
    const float kLetterTimeShare = 0.005f;
    const float kHintDelay = 3.5f;

    [Field] List<FPCulpritDetail> mCulpritsList = [];
    [Field] Label mDesc = null!;
    [Field] Image mCulpritPic = null!;
    [Field] TypeWriterEffect mTypeWritterEffect = null!;
    [Field] HintRing mHint = null!;

    int mSelectedIndex;

    protected override void OnEnabled()
    {
        mSelectedIndex = App.Random.Next(mCulpritsList.Count);
        mHint.Show(kHintDelay);
    }

    public void ShowCulpritDesc(float scanTime)
    {
        mHint.Hide();
        var culprit = mCulpritsList[mSelectedIndex];
        mCulpritPic.Sprite = culprit.mIcon;
        mTypeWritterEffect.ShowTextInTypeWriterEffect(culprit.CulpritDesc, scanTime * kLetterTimeShare, mDesc);
    }

    public void StopPrinitingDesc() => mTypeWritterEffect.StopPriniting();

    public void Complete() => Host.EndMiniTask(delay: 1);
}
