namespace Client;

/// <summary>What a bullet leaves on the ground.</summary>
public enum AreaDamageType { NONE, MOLLY, TORNADO }
