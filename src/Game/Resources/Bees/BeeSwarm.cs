namespace Quillfen.Tallyvale;

/// <summary>A swarm of bees that flies through a stage now and then.</summary>
public sealed class BeeSwarm : Component;
