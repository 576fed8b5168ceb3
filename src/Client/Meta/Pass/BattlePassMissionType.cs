namespace Client;

/// <summary>Missions that change every day, or those of a stage.</summary>
public enum BattlePassMissionType { DAILY, STAGE }
