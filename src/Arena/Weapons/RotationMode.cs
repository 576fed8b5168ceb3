namespace Arena;

/// <summary>Number of directions in which a weapon can point; <c>Free</c> for any direction.</summary>
public enum RotationMode { Free, Two, Four, Eight }
