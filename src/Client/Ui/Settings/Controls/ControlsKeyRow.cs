namespace Client;

/// <summary>A row on the page of keys: a key and what it does.</summary>
public sealed class ControlsKeyRow : Component
{
    const float kGap = 10;

    [Field] string mKey = "";
    [Field] Sprite? mPicture;
    [Field, Term] string mTerm = "";
    [Field] KeyCap mCap = null!;
    [Field] Image mIcon = null!;
    [Field] Label mDoes = null!;

    protected override void OnCreated()
    {
        mCap.Key = mKey;
        mIcon.Sprite = mPicture;
        mDoes.Term = mTerm;
        // Keys with long names have a wider cap.
        float width = mCap.Rect.Size.X;
        mIcon.Rect.Position = mIcon.Rect.Position with { X = width + kGap };
        mDoes.Rect.OffsetMin = mDoes.Rect.OffsetMin with { X = width + mIcon.Rect.Size.X + 2 * kGap };
    }
}
