namespace Client;

/// <summary>Image and text in place of a list that has nothing to show.</summary>
public sealed class EmptyList : Component
{
    [Field] Image mPicture = null!;
    [Field] Label mWords = null!;
    [Sprite] string mSprite = "empty_search";
    [Term] string mTerm = "NO_RESULT_FOUND";

    protected override void OnCreated()
    {
        mPicture.Sprite = Content.Get<Sprite>(mSprite);
        mWords.Term = mTerm;
    }
}
