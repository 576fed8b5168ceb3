/*
 * Lists only images, each tied to its own entry by a Look attribute, and relies on the inherited
 * ApplySkin. An element without a field here, such as a text, isn't dressed by this class.
 */
namespace Client;

/// <summary>Applies the skin to the details of an event.</summary>
public sealed class EventDetailScreenSkinner : UISkinner
{
    [Look("EventDetailScreenData.OverlayBG")] Graphic? overlayBG;
    [Look("EventDetailScreenData.EventHeaderBG")] Graphic? eventHeaderBG;
    [Look("EventDetailScreenData.EventNameBG")] Graphic? eventNameBG;
    [Look("EventDetailScreenData.ContentMaskBG")] Graphic? contentMaskBG;
    [Look("EventDetailScreenData.RewardDescriptionBG")] Graphic? rewardDescriptionBG;
    [Look("EventDetailScreenData.RewardBG")] Graphic? rewardBG;
    [Look("EventDetailScreenData.PiggyBank")] Graphic? piggyBankIcon;
    [Look("EventDetailScreenData.RewardTypeImage")] Graphic? rewardTypeImage;
    [Look("EventDetailScreenData.EventCountDownBG")] Graphic? eventCountDownBG;
}
