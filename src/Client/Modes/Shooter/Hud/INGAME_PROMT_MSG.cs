namespace Client;

/// <summary>Hints for new players in team matches. Each is shown at most once.</summary>
public enum INGAME_PROMT_MSG { NONE = -1, INTRO, FIRST_KILL, FIRST_RESPAWN_AFTER_DEATH, FIRST_GRASS, FIRST_MYSTERY, EQUIP_GIANT, EQUIP_EXTRA_LIFE }
