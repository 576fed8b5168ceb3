namespace Client;

/// <summary>Texts for the results of a match, and for playing again. Most are found by the name of their property.</summary>
public static partial class QZ_UI_Screen_Strings
{
    public static string GAME_NO_LONGER => Term();
    public static string BRUTUAL_VICTORY => Term();
    public static string EASY_VICTORY => Term();
    public static string CHALLENGING_VICTORY => Term();
    public static string TOUGH_VICTORY => Term();
    public static string FLAWLESS_VICTORY => Term();
    public static string CLUTCH_VICTORY => Term();
    // The space at the end is part of the term. The look-up ignores it.
    public static string WAITING_FOR_HOST_REPLAY => ScriptLocalization.Get("WAITING_FOR_HOST_REPLAY ");
    public static string TRANSFER_TO_LOBBY => Term();
    public static string REPLAY_STARTS_IN => Term();
    public static string TRANSFER_IN => Term();
    public static string SABOTAGES => Term();
    public static string FINAL_RESULTS => TermWithSpaces();
    public static string GOLD_EARNED => TermWithSpaces();
    public static string TOTAL_GOLD => TermWithSpaces();
    public static string VICTORY => Term();
    public static string DEFEAT => Term();
    public static string SQUAD_STATS => TermWithSpaces();
    public static string SCORE => Term();
    public static string IQ_EARNED => TermWithSpaces();
    public static string TOTAL_IQ => TermWithSpaces();
    public static string DRAW => Term();
    public static string WAITING_FOR_ENOUGH_PLAYERS_TO_REPLAY => ScriptLocalization.Get("Waiting for enough players to replay");
}
