using Client;

namespace Quorrels.AI;

/// <summary>The power-ups as the trees call them.</summary>
public enum PowerupType { Shield, Grenade, Health, Speed, Giant }
