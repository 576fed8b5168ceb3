/*
 * Declares which skin entry belongs to which element of the chat screen, and UISkinner does the
 * rest.
 */
namespace Client;

/// <summary>Applies the skin to the chat screen.</summary>
public sealed class ChatScreenSkinner : UISkinner
{
    [Look("ChatScreenData.MainBG")] Graphic? mainBG;
    [Look("ChatScreenData.ChatWindowBG")] Graphic? chatWindowBG;
    [Look("ChatScreenData.ChatInputBG")] Graphic? chatInputBG;
    [Look("ChatScreenData.FriendWindowBG")] Graphic? friendWindowBG;
    [Look("ChatScreenData.SendButtonBG")] Graphic? sendBtnBG;
    [Look("ChatScreenData.GlobleIcon")] Graphic? tabButtonGlobeIcon;
    [Look("ChatScreenData.FriendIcon")] Graphic? tabButtonFriendIcon;
    [Look("ChatScreenData.InputText")] Label? inputText;
    [Look("ChatScreenData.FriendSearchInputText")] Label? friendSearchInputText;
    /// <summary>
    /// Unlike the other entries, this one dresses a whole TabGroup rather than a single image or
    /// text.
    /// </summary>
    [Look("ChatScreenData.TabGroupData")] TabGroup? tabGroup;
}
