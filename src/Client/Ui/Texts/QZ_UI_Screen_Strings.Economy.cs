/*
 * Resolves texts about money and rewards on each read, in one of three ways. Term asks for the
 * property's name as written, TermWithSpaces asks for it with spaces for underscores, and the
 * others hand a literal to ScriptLocalization.Get. Moving a property from one way to another
 * changes the term, even if its name stays the same. Texts with placeholders are returned without
 * values filled in here.
 */
namespace Client;

/// <summary>Texts about currencies, purchases, video ads, missions and rewards. Most are found by the name of their property.</summary>
public static partial class QZ_UI_Screen_Strings
{
    public static string GOLD => Term();
    public static string GEMS => Term();
    public static string GET => Term();
    public static string DAILY => ScriptLocalization.Get("DAILY MISSION");
    public static string WEEKLY => ScriptLocalization.Get("WEEKLY MISSION");
    /// <summary>
    /// Asks for the same term as RESET_IN below, whose underscore becomes a space, so both
    /// properties give the same text.
    /// </summary>
    public static string RESET => ScriptLocalization.Get("RESET IN");
    public static string EXTRA => Term();
    /// <summary>
    /// The spelling of this name is also the term, so changing it here alone would ask for another
    /// entry.
    /// </summary>
    public static string INSUFFICIENT_PURCHSE_MSG => Term();
    public static string INSUFFICIENT_CURRENCY_MSG => Term();
    /// <summary>
    /// Has two placeholders, so the caller has to supply two values in the order in which the text
    /// shows them.
    /// </summary>
    public static string CURRENCY_NEED_MSG => ScriptLocalization.Get("YOU NEED: {0} {1}");
    public static string GEM => Term();
    public static string EXCHANGE_GEM_FOR_GOLD => Term();
    public static string BUY_X_COINS_FOR_Y_GEMS => Term();
    public static string NEED_X_MORE_COINS_MSG => Term();
    public static string USE_X_GEMS_INSTEAD => Term();
    /// <summary>
    /// Gems are {0} and coins are {1}, the reverse of the order in the property's name. For 5 gems
    /// and 100 coins the arguments are 5, then 100.
    /// </summary>
    public static string NEED_X_COINS_EXCHANGE_WITH_Y_GEMS => ScriptLocalization.Get("EXCHANGE {0} GEMS FOR {1} COINS?");
    public static string PURCHASE_SUCCESS => Term();
    public static string PURCHASE_FAILED => Term();
    /// <summary>
    /// A literal keeps the mixed case. TermWithSpaces would ask for "GET FREE GEMS" instead.
    /// </summary>
    public static string GET_FREE_GEMS => ScriptLocalization.Get("Get Free Gems");
    public static string REWARD_FORMAT_MSG => Term();
    public static string FREE => Term();
    public static string WATCH_AD => TermWithSpaces();
    public static string GO_TO_STORE => ScriptLocalization.Get("GO TO SHOP");
    public static string GET_MORE_GOLD => TermWithSpaces();
    public static string WATCH_AD_INFO => ScriptLocalization.Get("Watch an ad to get free gold");
    public static string CLAIMED => Term();
    public static string CLAIM => Term();
    public static string TODAY => Term();
    public static string NEXT_REWARD_IN => TermWithSpaces();
    public static string DAILY_LOGIN => TermWithSpaces();
    public static string DAILY_LOGIN_DESC => ScriptLocalization.Get("Return everyday for exclusive rewards");
    public static string WEEK => Term();
    public static string AD_FAILED_MSG => ScriptLocalization.Get("Ad failed.Try again later");
    /// <summary>
    /// The colour tag is part of the term and wraps both the number and the word after it, so the
    /// label that shows this has to interpret rich text.
    /// </summary>
    public static string DOUBLE_REWARD_DESC => ScriptLocalization.Get("Hey! you just earned <color=#FFC700>{0} gold</color>");
    public static string DAILY_SPIN => TermWithSpaces();
    public static string HAVE_CHANCE_TO_WIN => ScriptLocalization.Get("GET A CHANCE TO WIN AN EPIC PRIZE!");
    public static string FREE_SPIN_INFO => ScriptLocalization.Get("1x FREE SPIN EVERYDAY");
    public static string DROP_CHANCES => TermWithSpaces();
    public static string COME_BACK_LATER => TermWithSpaces();
    public static string RESET_IN => TermWithSpaces();
    public static string LUCKY_SPIN => TermWithSpaces();
    public static string COMMON_OR_BETTER => TermWithSpaces();
    public static string BASIC_SPIN => ScriptLocalization.Get("BASIC SPINWHEEL");
    public static string SPACIAL_SPIN => ScriptLocalization.Get("SPACIAL SPINWHEEL");
    public static string YOU_GOT_REWARD => ScriptLocalization.Get("YOU GOT {0} Rewards");
    public static string PASS_CLAIM_REWARD => ScriptLocalization.Get("Awesome! You succesfully claimed your rewards for Tazzle Pass");
    public static string MISSION_CLAIM_INFO => TermWithSpaces();
    public static string PUMBLE_PASS_END_INFO => ScriptLocalization.Get("PUMBLE PASS INFO");
    public static string PUMBLE_GOLDEN_MISSION => ScriptLocalization.Get("GOLDEN PASS MISSION INFO");
}
