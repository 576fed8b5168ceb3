using Client;
using QZ_MiniTasks;

namespace JB_MiniTasks.FingerPrint;

/// <summary>Hold the finger on the scanner until it knows who that was.</summary>
public sealed class FPGameManager : QZMiniTaskBaseDetails
{
    const float kTyping = 0.005f, kHintAfter = 3.5f;

    [Field] List<FPCulpritDetail> mCulpritsList = [];
    [Field] Label mDesc = null!;
    [Field] Image mCulpritPic = null!;
    [Field] TypeWriterEffect mTypeWritterEffect = null!;
    [Field] HintRing mHint = null!;

    int mSelectedIndex;

    protected override void OnEnabled()
    {
        mSelectedIndex = App.Random.Next(mCulpritsList.Count);
        mHint.Show(kHintAfter);
    }

    public void ShowCulpritDesc(float scanTime)
    {
        mHint.Hide();
        mCulpritPic.Sprite = mCulpritsList[mSelectedIndex].mIcon;
        mTypeWritterEffect.ShowTextInTypeWriterEffect(mCulpritsList[mSelectedIndex].CulpritDesc, scanTime * kTyping, mDesc);
    }

    public void StopPrinitingDesc() => mTypeWritterEffect.StopPriniting();

    public void Complete() => Host.EndMiniTask(1);
}
