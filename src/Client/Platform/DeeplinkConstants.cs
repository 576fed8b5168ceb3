/*
 * Holds the strings by which links are read: DeeplinkManager compares the parameter names of an
 * address with some of these keys. The match is exact, including case, so a parameter spelled
 * otherwise is skipped.
 */
namespace Tarsel.Core;

/// <summary>Keys and types of links.</summary>
public static class DeeplinkConstants
{
    public const string ViewNameKey = "view";
    public const string CategoryKey = "cat";
    public const string AdditionalParamKey = "item";
    public const string AdditionalDataKey = "data";
    public const string RoomKey = "room";
    public const string ReferCodeKey = "refer_code";
    public const string ReferrerKey = "referrer";
    /// <summary>
    /// The value is taken as the code just as it stands, while those of action, referrer and
    /// refer_code must first be decoded.
    /// </summary>
    public const string CreatorCodeKey = "code";
    public const string ActionKey = "action";
    public const string CampaignKey = "campaign";
    public const string InfoKey = "info";
    public const string DeeplinkTypeKey = "type";
    public const string RequestKey = "req";
    public const string UrlKey = "url";
    /// <summary>
    /// Serves as parameter name and as view: "event=5" becomes a link with View "event" and Item
    /// "5".
    /// </summary>
    public const string EventKey = "event";
    public const string CampaignIdKey = "cid";
    public const string SenderIdParamKey = "senderId";
    public const string SenderNameParamKey = "senderName";
    public const string SenderAvatarKey = "senderAvatar";
    public const string InvitePurpose = "purp";
    public const string BattlePassPopupKey = "bpoff";

    public const string PokeType = "poke";
    public const string FriendRequestType = "freq";
    public const string MatchRequestType = "mreq";
    public const string InviteType = "inv";
    public const string JoinLinkType = "link";
    public const string GameEventPopupType = "gep";
    public const string RefreshConfigType = "ref";
    public const string ReferralAcceptType = "ref_acc";
}
