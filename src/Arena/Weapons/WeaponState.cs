namespace Arena;

/// <summary>What a weapon is doing.</summary>
public enum WeaponState { Idle, Start, DelayBeforeUse, Use, BetweenUses, ReloadNeeded, ReloadStart, Reload, ReloadStop, OutOfAmmo }
