namespace Quillfen.Tallyvale;

/// <summary>A place on the wall of the mine that may show a rock, with a torch and beams on it.</summary>
public sealed class GoldDecorElement : Component
{
    public required Sprite rock, beam, doubleBeam;
    public required GoldTorch torch;

    public bool rockEnabled => rock.Enabled;
    public bool torchEnabled => torch.Owner.Active;
    public bool beamEnabled => beam.Enabled;
    public bool doubleBeamEnabled => doubleBeam.Enabled;

    public void Configure(bool rock, bool torch, bool beam, bool doubleBeam) =>
        (this.rock.Enabled, this.torch.Owner.Active, this.beam.Enabled, this.doubleBeam.Enabled) = (rock, torch, beam, doubleBeam);
}
