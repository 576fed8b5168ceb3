/*
 * Tints a phrase's card, shows its localized text and passes the phrase to the callback on a tap.
 */
namespace Client;

/// <summary>Card for a phrase of the quick chat.</summary>
public sealed class QuickSubCategory : Component
{
    [Field] Button mSubCategorybtn = null!;
    [Field] Label txtMsg = null!;

    public void SetSubCategory(Color color, SubCategoriesItem phrase, Action<SubCategoriesItem> callBack)
    {
        mSubCategorybtn.Color = color;
        txtMsg.Text = ScriptLocalization.Get(phrase.ActualSubMsg);
        // Each call adds another handler, so set up a card only once.
        mSubCategorybtn.Tapped += () => callBack(phrase);
    }
}
