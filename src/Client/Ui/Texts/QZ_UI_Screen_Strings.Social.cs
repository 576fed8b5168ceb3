/*
 * Resolves the texts of friends, chat and sharing on each read, mostly by property name, with one
 * literal term and one name whose underscore becomes a space.
 */
namespace Client;

/// <summary>Texts of friends, chat and sharing. Most are found by the name of their property.</summary>
public static partial class QZ_UI_Screen_Strings
{
    public static string ID => Term();
    public static string SHARE_DESC => Term();
    public static string COPY_LINK => Term();
    public static string WHATSAPP => Term();
    public static string TYPE_SOMETHING => Term();
    public static string QUICK_CHAT_REPLY => Term();
    public static string COPIED => Term();
    /// <summary>
    /// The bold tags surround {0}, so a friend's name put there is shown in bold by a label that
    /// interprets rich text.
    /// </summary>
    public static string REQUEST_ACCEPT_TXT => ScriptLocalization.Get("<b>{0}</b> is now your friend!");
    public static string MORE_COUNT => Term();
    public static string NO_MUTUAL_FRIEND => Term();
    public static string MUTUAL_FRIEND => Term();
    public static string MUTUAL_FRIEND_COUNT => Term();
    /// <summary>
    /// Term passes the name in its exact case, so this asks for "Share", not "SHARE".
    /// </summary>
    public static string Share => Term();
    public static string INVITE_FRIENDS => TermWithSpaces();
    public static string REFERRAL_ACCEPTED_FORMAT_MSG => Term();
    public static string REFERRAL_JOINED_NOTIF_FORMAT => Term();
    public static string REFER_REWARD_INFO => Term();
}
