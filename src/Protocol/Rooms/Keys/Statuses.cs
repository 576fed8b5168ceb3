/*
 * Lists the texts that a status component can hold, grouped by a prefix for the mode or minigame.
 * Several groups reuse the same texts, so a value can be interpreted only together with the id of
 * its component. Two constants with equal text cannot both be case labels in one switch, which is
 * why code has to choose the mode first and the status second.
 */
namespace Protocol.Rooms;

/// <summary>Values of status components. Some are used by several modes; the id of the component tells which mode is meant.</summary>
/// <remarks>
/// DPG stands for Pool Party, and FL, GG and PB for its games Floor is Lava, Coin Frenzy and Pass the Bomb. PW and TDM stand for the shooter modes, and CF for
/// Capture the Flag.
/// </remarks>
public static class Statuses
{
    public const string LOBBY = "lby";
    public const string STARTING = "starting";
    public const string IN_PROGRESS = "in_prgs";
    /// <summary>
    /// Equal to DPG_GAME_END but not to PW_GAME_END, so a test for this value alone misses the end
    /// of a PW game.
    /// </summary>
    public const string GAME_END = "gm_ed";
    public const string NONE = "none";
    public const string REPLAY_LOBBY = "rp_lby";
    /// <summary>
    /// The seven DPG values from here to DPG_SCORE_UPDATE_DELAY have the same texts as the PW
    /// values from PW_SQUAD_REVEAL to PW_MINIGAME_DELAY.
    /// </summary>
    public const string DPG_SQUAD_REVEAL = "sqd_rvl";
    public const string DPG_MINIGAME_REVEAL = "mg_rvl";
    public const string DPG_MINIGAME_FTUE = "mg_ftue";
    public const string DPG_MINIGAME_READY_TO_GO = "mg_init";
    public const string DPG_IN_MINIGAME = "in_mg";
    public const string DPG_SCORE_UPDATE = "sc_upd";
    public const string DPG_SCORE_UPDATE_DELAY = "mg_dl";
    public const string DPG_GAME_END = "gm_ed";
    public const string FL_WAVE_OVERLAY = "wv_oly";
    public const string FL_SPIN_STAGE = "sp_stg";
    public const string FL_COUNTDOWN_STAGE = "cd_stg";
    public const string FL_FREEZING_STAGE = "fz_stg";
    public const string FL_ELECTROCUTION_STAGE = "elc_stg";
    public const string FL_RETURN_STAGE = "rtn_nrm";
    /// <summary>
    /// Shared with CF_TEAM_REVEAL and TDM_TEAM_REVEAL. The same text is also RequestKeys.TIMER, but
    /// there it is a key and here a value.
    /// </summary>
    public const string GG_TEAM_REVEAL = "tmr";
    public const string GG_ROUND_OVERLAY = "rd_oly";
    public const string GG_COIN_SPIN_STAGE = "cs_stg";
    public const string GG_MAIN_PLATFORM_SELECTION_STAGE = "mp_stg";
    /// <summary>
    /// This value and the next three differ in one letter only: "pp", "ps", "pr" and "pe". Use the
    /// constants, since a mistyped literal could still be a valid status.
    /// </summary>
    public const string GG_PLATFORM_PRESELECTION_STAGE = "pp_stg";
    public const string GG_PLATFORM_SELECTION_STAGE = "ps_stg";
    public const string GG_PLATFORM_READY_STAGE = "pr_stg";
    public const string GG_PLATFORM_EDIT_STAGE = "pe_stg";
    public const string GG_JUMP_STAGE = "jp_stg";
    public const string GG_COIN_INVISIBLE_STAGE = "ci_stg";
    public const string GG_RETURN_TO_BASE_STAGE = "rtnb_stg";
    public const string GG_POINT_FEEDBACK_STAGE = "pf_stg";
    public const string PB_INTRO = "inr_stg";
    public const string PB_POSINFO = "pb_pos";
    public const string PB_ROUND_OVERLAY = "rd_oly";
    public const string PB_NORMAL_STATE = "nrm_stg";
    public const string PB_CALM_STATE = "clm_stg";
    public const string PB_HOT_STATE = "hot_stg";
    public const string PB_HOTTER_STATE = "htr_stg";
    /// <summary>
    /// Differs from PB_EXPLODING_STATE by a single letter, "exp_stg" against "exd_stg"; they are
    /// two separate states.
    /// </summary>
    public const string PB_EXPLOSIVE_STATE = "exp_stg";
    public const string PB_EXPLODING_STATE = "exd_stg";
    public const string PB_POINT_FEEDBACK_STAGE = "pf_stg";
    public const string PW_SQUAD_REVEAL = "sqd_rvl";
    public const string PW_MINIGAME_REVEAL = "mg_rvl";
    public const string PW_MINIGAME_FTUE = "mg_ftue";
    public const string PW_MINIGAME_INIT = "mg_init";
    public const string PW_IN_MINIGAME = "in_mg";
    public const string PW_SCORE_UPDATE = "sc_upd";
    public const string PW_MINIGAME_DELAY = "mg_dl";
    /// <summary>
    /// The one PW value that differs from its DPG counterpart, which is "gm_ed".
    /// </summary>
    public const string PW_GAME_END = "py_nd";
    public const string CF_TEAM_REVEAL = "tmr";
    public const string CF_GAME_INIT = "gint";
    public const string CF_ROUND_OVERLAY = "rd_oly";
    public const string CF_ROUND_START = "rd_st";
    public const string CF_UPDATE_STATE = "rd_ust";
    public const string CF_ROUND_END = "rd_en";
    public const string CF_POINT_FEEDBACK_STAGE = "pf_stg";
    /// <summary>
    /// From here on, each TDM value equals the CF value with the same ending: "rd_st" is both
    /// CF_ROUND_START and TDM_ROUND_START. Changing one group alone would break code that treats
    /// them alike.
    /// </summary>
    public const string TDM_TEAM_REVEAL = "tmr";
    public const string TDM_GAME_INIT = "gint";
    public const string TDM_ROUND_OVERLAY = "rd_oly";
    public const string TDM_ROUND_START = "rd_st";
    public const string TDM_UPDATE_STATE = "rd_ust";
    public const string TDM_ROUND_END = "rd_en";
    public const string TDM_POINT_FEEDBACK_STAGE = "pf_stg";
}
