namespace Quillfen.Engine.Tests;

public class ParticleTests
{
    sealed class Sheet : Painter
    {
        public readonly List<(Vector2 Place, Colour Tint)> Drawn = [];

        public override bool Draw(Picture picture, in Matrix3x2 place, Colour tint)
        {
            Drawn.Add((place.Translation, tint));
            return true;
        }
    }

    static readonly ParticleSettings cloud = new() { Pictures = ["cloud-1", "cloud-2"], Burst = 8, Lifetime = new(0.5f, 0.7f), Speed = 2 };
    static readonly ParticleSettings glow = new() { Pictures = ["spark"], Rate = 20, Loops = true, Lifetime = 0.5f };

    static List<(Vector2 Place, Colour Tint)> Draw(Visual visual)
    {
        var sheet = new Sheet();
        visual.Draw(sheet);
        return sheet.Drawn;
    }

    [Fact]
    public void A_burst_plays_when_shown_flies_apart_and_is_over_with_its_last_particle()
    {
        using var game = new HeadlessGame();
        var burst = new ParticleSystem(cloud) { Colour = new(1, 0, 0) };
        game.Add(new("burst", 3) { burst });
        game.Step();
        Assert.True(burst.IsPlaying);
        Assert.Equal(Enumerable.Repeat((new Vector2(3, 0), new Colour(1, 0, 0)), 8), Draw(burst));
        burst.Owner.SetDrawn(false);
        game.Step(5);
        burst.Owner.SetDrawn(true);

        game.Run(0.25);
        Assert.All(Draw(burst), one => Assert.Equal(0.5f, (one.Place - new Vector2(3, 0)).Length(), 0.01f));
        Assert.True(burst.Bounds.Contains(Draw(burst)[0].Place));
        game.Run(burst.StartLifetime - 0.3);
        Assert.True(burst.IsPlaying);
        game.Run(0.1);
        Assert.False(burst.IsPlaying);
        Assert.Empty(Draw(burst));
    }

    [Fact]
    public void A_stopped_effect_fades_away_with_its_parts_and_a_hidden_one_is_gone()
    {
        using var game = new HeadlessGame();
        var whole = new ParticleSystem(glow) { PlayOnEnable = false };
        var part = new ParticleSystem(glow) { PlayOnEnable = false };
        game.Add(new("effect") { whole, new SceneObject("ring") { part } });
        game.Run(1);
        Assert.False(whole.IsPlaying);

        whole.Play();
        game.Run(2);
        Assert.InRange(Draw(part).Count, 9, 11);
        whole.Stop();
        Assert.True(part.IsPlaying);
        game.Run(0.6);
        Assert.False(part.IsPlaying);

        whole.Play();
        game.Run(0.3);
        whole.Owner.Active = false;
        Assert.False(part.IsPlaying);
    }

    [Fact]
    public void A_trail_stays_behind_while_a_shine_comes_along()
    {
        using var game = new HeadlessGame();
        var still = glow with { Speed = 0 };
        var (trail, shine) = (new ParticleSystem(still with { StaysBehind = true }), new ParticleSystem(still));
        var pen = game.Add(new("pen") { trail, shine });
        game.Run(0.3);
        trail.Stop();
        pen.Position = new(4, 0, 0);
        pen.LocalAngles = new(0, 0, 90);
        game.Step();

        Assert.All(Draw(trail), one => Assert.Equal(0, one.Place.Length(), 1e-5f));
        Assert.All(Draw(shine), one => Assert.Equal(4, one.Place.X));
    }
}
