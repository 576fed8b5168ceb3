namespace Engine;

/// <summary>The player needs all of its picture, as he needs each letter of a text: a plan, a way out.</summary>
public class MustShow : Component;
