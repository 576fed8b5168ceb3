namespace Client;

/// <summary>Missions of the pass that change every day, and those of its stages.</summary>
public enum BattlePassMissionType { DAILY, STAGE }
