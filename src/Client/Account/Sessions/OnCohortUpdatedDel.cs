namespace Client;

/// <summary>The backend has put the player into other cohorts.</summary>
public delegate void OnCohortUpdatedDel(List<string> cohorts);
